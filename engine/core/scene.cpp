/*
 * Builds a scene from its XML file and puts it in the place of the running one, at once or some
 * steps later. Both ways end in enterScene(), which keeps the name so that an empty one can load
 * the same scene again. Background loads stand in one list, and step() moves them on.
 */
#include "engine/core/scene.h"

#include <filesystem>
#include <map>

#include "engine/base/log.h"
#include "engine/base/paths.h"
#include "engine/base/xml.h"
#include "engine/core/world.h"

static Global<std::string> current;

// The order of the index gives the scenes their numbers.
static const std::vector<std::string>& sceneIndex() {
    static std::vector<std::string> names;
    if (names.empty()) {
        XmlDocument index = XmlDocument::load(contentPath("scenes/index.xml"));
        for (XmlNode scene : index.root()) names.push_back(scene.attribute("name"));
    }
    return names;
}

static std::string sceneFile(std::string_view name) { return contentPath("scenes/" + std::string(name) + ".xml"); }

static void enterScene(std::string_view name, const XmlDocument& file) {
    // Built before the old scene is taken down: a file that fails to build throws while the
    // running scene still stands.
    ObjectRef scene = buildTree(file);
    World::get().leaveScene();
    Clock::setScale(1);
    *current = std::string(name);
    World::get().attach(scene.get(), nullptr);
}

void loadScene(std::string_view name) {
    std::string which(name.empty() ? std::string_view(*current) : name);
    enterScene(which, XmlDocument::load(sceneFile(which)));
}

void loadScene(int number) {
    auto& index = sceneIndex();
    if (number < 0 || size_t(number) >= index.size())
        throw std::out_of_range("there is no scene number " + std::to_string(number));
    loadScene(index[number]);
}

// ---- In the background: the file is read in one frame, the scene opens some frames later --------------------------

struct SceneLoads {
    struct Pending {
        std::shared_ptr<SceneLoad> load;
        std::shared_ptr<XmlDocument> file;
    };
    static inline Global<std::vector<Pending>> all;  // a restart forgets them
    static std::shared_ptr<SceneLoad> add(std::string_view name) {
        auto load = std::make_shared<SceneLoad>();
        load->name = name.empty() ? std::string_view(*current) : name;
        all->push_back({load, nullptr});
        return load;
    }
    static void step() {
        // The list is taken out first, because entering a scene may ask for further loads. Those
        // land in the fresh list and get their first step next time.
        auto list = std::exchange(*all, {});
        for (Pending& p : list) {
            bool fine = guarded(nullptr, "loading the scene \"" + p.load->name + "\"", [&] {
                // The first step reads the file, the next two only raise the progress from .3 to
                // .9, and the fourth enters the scene.
                if (!p.file) p.file = std::make_shared<XmlDocument>(XmlDocument::load(sceneFile(p.load->name)));
                else if (p.load->progress_ >= .9f) {
                    enterScene(p.load->name, *p.file);
                    p.load->done_ = true;
                }
                p.load->progress_ = std::min(p.load->progress_ + .3f, .9f);
            });
            // A failed load is done as well, so a routine that waits for it goes on.
            if (!fine) p.load->failed_ = p.load->done_ = true;
            if (!p.load->done_) all->push_back(p);
        }
    }
};
static const AtPhase stepLoads(Phase::Started, SceneLoads::step);

std::shared_ptr<SceneLoad> loadSceneLater(std::string_view name) { return SceneLoads::add(name); }
const std::string& sceneName() { return *current; }
