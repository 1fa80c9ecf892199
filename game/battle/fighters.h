#pragma once
// The bodies of heroes and foes. Each is a template of its own, made from the few words that its row in the tables has
// for how it looks and fights; content/elements/fighters.xml and moves.xml say what the words mean.
#include "engine/core/object.h"
#include "engine/core/shared.h"

struct EnemyData;
struct HeroData;

class Fighters {
public:
    // Hidden, to be copied and destroyed by whoever asks; none, and a line in the log, if there is no such model.
    static ObjectRef hero(const std::string& model);  // bosses, too
    static ObjectRef enemy(const std::string& model);
    static std::string text(const Shared<HeroData>& row);  // of their templates
    static std::string text(const Shared<EnemyData>& row);
    // One lights his effects, the other tells them apart from those of others.
    static std::pair<Colour, Colour> effectColours(const struct FigureLook& look);
    static std::vector<std::string> problems(ObjectRef body);  // what would stop a fight: animations, skills, bullets
};
