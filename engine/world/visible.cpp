#include "engine/world/visible.h"

#include <map>

#include "engine/base/paths.h"
#include "engine/base/xml.h"
#include "engine/world/figure_data.h"

// ---- Materials ----------------------------------------------------------------------------------------------------

static std::map<std::string, MaterialRef, std::less<>> readMaterials() {
    std::map<std::string, MaterialRef, std::less<>> all;
    XmlDocument document = XmlDocument::load(contentPath("materials.xml"));
    for (XmlNode node : document.root()) {
        auto material = std::make_shared<Material>();
        Surface& s = material->surface;
        for (auto [key, text] : node.attributes()) {
            std::string_view name = key;
            Vec2 number;
            auto numberOf = [&] {
                try {
                    parseValue(text, number);
                } catch (const std::invalid_argument& wrong) { node.fail(std::string(name) + ": " + wrong.what()); }
                return number.x;
            };
            if (name == "name") material->name = text;
            else if (name == "kind") {
                auto kind = enumValue<SurfaceKind>(text);
                if (!kind) node.fail("there is no kind \"" + std::string(text) + "\"");
                s.kind = *kind;
            } else if (name == "tint") s.tint = namedColour(text).withAlpha(s.tint.a);
            else if (name == "alpha") s.tint.a = numberOf();
            else if (name == "cover") s.cover = namedColour(text).withAlpha(s.cover.a ? s.cover.a : 1);
            else if (name == "covers") s.cover.a = numberOf();
            else if (name == "grey") s.grey = numberOf();
            else if (name == "glow") s.glow = numberOf();
            else if (name == "size") s.size = numberOf();
            else if (name == "other") s.other = namedColour(text);
            else if (name == "line") s.line = namedColour(text);
            else node.fail("a material has no \"" + std::string(name) + "\"");
        }
        if (material->name.empty()) node.fail("a material needs a name");
        all[material->name] = material;
    }
    return all;
}

MaterialRef findMaterial(std::string_view name) {
    static const auto all = readMaterials();
    auto found = all.find(name);
    if (found == all.end()) throw AuthoringError("there is no material \"" + std::string(name) + "\"");
    return found->second;
}
void parseValue(std::string_view text, MaterialRef& material) {
    try {
        material = text.empty() ? nullptr : findMaterial(text);
    } catch (const AuthoringError& error) { throw std::invalid_argument(error.what()); }
}
std::string printValue(const MaterialRef& material) { return material ? material->name : ""; }

// ---- What can be seen ---------------------------------------------------------------------------------------------

Material& Visible::ownMaterial() {
    if (materials.empty()) materials.emplace_back();
    auto own = materials[0] ? std::make_shared<Material>(*materials[0]) : std::make_shared<Material>();
    if (!materials[0] || materials[0].use_count() > 1) materials[0] = own;
    return *materials[0];
}

Surface Visible::surface() const {
    Surface s = materials.empty() || !materials[0] ? Surface{} : materials[0]->surface;
    s.tint = s.tint * tint;
    if (flash.a > 0) {
        float under = s.cover.a * (1 - flash.a), all = flash.a + under;
        s.cover = mix(flash, s.cover, under / all).withAlpha(all);
    }
    s.grey = std::max(s.grey, grey);
    return s;
}
void Visible::finish(RenderItem& item) const {
    item.order = order;
    item.shadow = shadow;
    item.shinesThrough = shinesThrough;
    item.layer = uint8_t(object()->layer);
}
DESCRIBE_TYPE(Visible, fields(materials, tint, flash, grey, order, shadow))

Tween fadeTo(Ref<Visible> thing, float alpha, float seconds) {
    return tweenValue<float>(
        thing, "alpha", [thing] { return thing->tint.a; }, [thing](float a) { thing->tint.a = a; }, alpha, seconds);
}

Tween flashOver(Ref<Visible> thing, Colour colour, float seconds) {
    thing->flash = colour;
    return tweenValue<float>(
               thing, "flash", [colour] { return colour.a; }, [thing](float a) { thing->flash.a = a; }, 0, seconds)
        .ease(Ease::In);
}

void Block::show(Picture& picture) const {
    MeshRef shape = mesh;
    if (!shape) {
        constexpr float kWide = 4;  // the corners of a round floor would be seen
        int segments = object()->worldScale().x > kWide ? 48 : 16;
        if (!kept.mesh || kept.form != form || kept.segments != segments || kept.colour != colour ||
            kept.glow != glow) {
            MeshBuilder build(segments);
            MeshBuilder::Surface surface{colour, glow};
            Matrix place;
            if (form == Form::Box) build.box(place, surface);
            else if (form == Form::Ball) build.sphere(place, surface);
            else if (form == Form::Cone) build.cone(place, surface);
            else if (form == Form::Cylinder) build.cone(place, surface, 1);
            else if (form == Form::Ring) build.ring(place, surface);
            else build.plane(place, surface);
            kept = {form, segments, colour, glow, build.finish()};
        }
        shape = kept.mesh;
    }
    finish(picture.add(shape, Matrix::of(*object()), surface()));
}
DESCRIBE_TYPE(Block, fields(form, colour, glow))

bool isOnScreen(const Object& object) {
    for (const Object* o = &object; o; o = o->parent().get())
        if (o->hasRect()) return true;
    return false;
}
