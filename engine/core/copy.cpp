// Copying a living tree: objects and the described fields of their components. Handles and event bindings that point
// inside the original point inside the copy.
#include <unordered_map>

#include "engine/core/template.h"
#include "engine/core/world.h"

// Whether a value of this type can hold a handle or an event binding at any depth, through lists
// and records. The answer is kept per type.
static bool holdsLinks(const ValueType& type) {
    static std::unordered_map<const ValueType*, bool> known;
    auto [at, isNew] = known.emplace(&type, false);  // a type inside itself adds nothing
    if (!isNew) return at->second;
    bool holds = type.kind == ValueType::Link || type.kind == ValueType::Happening;
    if (type.kind == ValueType::List) holds = holdsLinks(*type.element);
    if (type.kind == ValueType::Record)
        for (const Field& f : type.record().fields()) holds |= holdsLinks(*f.type);
    // Looked up afresh: the recursion may have added types and rehashed the map, which makes the
    // iterator from above invalid.
    return known[&type] = holds;
}

// The fields of a type that the second pass has to visit. The returned reference stays good while
// other types are added, as the map doesn't move its elements.
static const std::vector<const Field*>& linkFields(const TypeInfo& type) {
    static std::unordered_map<const TypeInfo*, std::vector<const Field*>> known;
    auto [at, isNew] = known.try_emplace(&type);
    if (isNew)
        for (const Field& f : type.fields())
            if (holdsLinks(*f.type)) at->second.push_back(&f);
    return at->second;
}

class TreeCopier {
public:
    // First pass: builds the twin of an object and, depth first, of its children, noting each pair
    // in twins. Field values are taken over as they are, so links still point into the original
    // until aimInside() has run.
    Object* copy(const Object* from) {
        World& world = World::get();
        Object* to = world.make(from->itsName);
        if (!to) throw std::logic_error("nothing can be made while the game quits");
        twins[from] = to;
        to->tag = from->tag;
        to->layer = from->layer;
        to->isShown = from->isShown;
        to->place = from->place;
        to->turn = from->turn;
        to->size3 = from->size3;
        if (from->rect_) to->rect_ = std::make_unique<Object::Rect>(*from->rect_);
        if (from->rest_) to->setRest(*from->rest_);
        for (const Component* c : from->parts) {
            if (c->isDying || c->isDead) continue;
            Component* twin = world.addComponent(to, *c->info);
            twin->isEnabled = c->isEnabled;
            // Only described fields are copied; other members keep what the new component was made
            // with.
            for (const Field& f : c->info->fields()) f.type->assign(f.of(twin), f.of(c));
            twins[c] = twin;
            copies.push_back(twin);
        }
        for (const Object* child : from->down) {
            // Dying children are left out of a living parent's copy, but a parent that is dying
            // itself is copied with them.
            if (child->isDying && !from->isDying) continue;
            world.hang(copy(child), to);
        }
        return to;
    }
    // Second pass, after the whole tree is copied: a link may point to an object or component that
    // comes later in the tree, whose twin wasn't there yet in the first.
    void aimInside() {
        for (Component* c : copies)
            for (const Field* f : linkFields(c->type())) aim(*f->type, f->of(c));
    }

private:
    void aim(const ValueType& type, void* value) {
        if (!holdsLinks(type)) return;
        // Gives null for a null link and for a target outside the copied tree; the callers then
        // leave the link as it was, so both trees share that target.
        auto twinOf = [&](Thing* original) -> Thing* {
            auto found = twins.find(original);
            return original && found != twins.end() ? found->second : nullptr;
        };
        switch (type.kind) {
            case ValueType::Link:
                if (Thing* twin = twinOf(type.target(value))) type.aim(value, twin);
                break;
            case ValueType::List:
                for (size_t i = 0; i < type.count(value); i++) aim(*type.element, type.at(value, i));
                break;
            case ValueType::Record:
                for (const Field& f : type.record().fields()) aim(*f.type, f.of(value));
                break;
            case ValueType::Happening:
                for (auto& binding : type.event(value).authored) {
                    if (Thing* twin = twinOf(binding.target.get())) binding.target = static_cast<Component*>(twin);
                    if (!binding.argument || !holdsLinks(*binding.call->parameter)) continue;
                    // The argument is held through a pointer that the original's binding may
                    // share. Aiming it in place would turn the original's link to the copy too, so
                    // the copy gets a value of its own.
                    auto own = binding.call->parameter->make();
                    binding.call->parameter->assign(own.get(), binding.argument.get());
                    aim(*binding.call->parameter, own.get());
                    binding.argument = own;
                }
                break;
            default: break;
        }
    }
    std::unordered_map<const Thing*, Thing*> twins;
    std::vector<Component*> copies;
};

// The two passes in their order; the result hangs on no parent yet.
Object* looseCopy(ObjectRef original) {
    TreeCopier copier;
    Object* made = copier.copy(&*original);
    copier.aimInside();
    return made;
}

ObjectRef copyOf(ObjectRef original, const CopyAs& as) {
    Object* made = looseCopy(original);
    if (!as.name.empty()) made->rename(as.name);
    if (as.position) made->setPosition(*as.position);
    if (as.rotation) made->setRotation(*as.rotation);
    if (as.hidden) made->hide();
    // Name, place, hidden state and the caller's own changes are all set before attach(), so the
    // copy joins the world in its final form.
    if (as.before) as.before(*made);
    World::get().attach(made, as.parent.get());
    return made;
}
