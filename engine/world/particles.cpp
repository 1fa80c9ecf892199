#include "engine/world/particles.h"

#include <algorithm>
#include <filesystem>
#include <map>

#include "engine/base/lists.h"
#include "engine/base/paths.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/base/xml.h"
#include "engine/core/values.h"
#include "engine/world/camera.h"
#include "engine/world/figure_data.h"

// ---- Authored effects ---------------------------------------------------------------------------------------------

DESCRIBE_TYPE(Emitter, fields(mark, light, burst, rate, delay, lasts, loops, follow, at, area, ring, way, spread, speed,
                              life, size, turn, spin, gravity, drag, stretch, flat, sizes))

static Emitter readEmitter(const XmlNode& node) {
    Emitter e;
    readRecord(typeOf<Emitter>(), &e, node, "colours");
    if (auto names = node.find("colours")) e.colours = mapped(split(*names, ","), namedColour);
    if (e.colours.empty() || e.sizes.empty()) node.fail("colours and sizes need at least one value");
    return e;
}

static const std::map<std::string, EffectRef, std::less<>>& effects() {
    static const auto all = [] {
        std::map<std::string, EffectRef, std::less<>> found;
        std::error_code none;
        for (auto& entry : std::filesystem::directory_iterator(contentPath("effects"), none)) {
            if (entry.path().extension() != ".xml") continue;
            XmlDocument document = XmlDocument::load(entry.path().string());
            for (XmlNode node : document.root()) {
                std::vector<Emitter> emitters;
                for (XmlNode child : node) emitters.push_back(readEmitter(child));
                if (!found.emplace(node.attribute("name"), std::make_shared<std::vector<Emitter>>(std::move(emitters)))
                         .second)
                    node.fail("there are two effects of this name");
            }
        }
        return found;
    }();
    return all;
}

EffectRef findEffect(std::string_view name) {
    auto found = effects().find(name);
    if (found == effects().end()) throw AuthoringError("there is no effect \"" + std::string(name) + "\"");
    return found->second;
}
std::vector<std::string> effectNames() {
    std::vector<std::string> names;
    for (auto& [name, effect] : effects()) names.push_back(name);
    return names;
}

// ---- Living particles ---------------------------------------------------------------------------------------------

static float chance() { return Random::forPictures(); }
static float between(Vec2 range) { return mix(range.x, range.y, chance()); }
static float sway() { return chance() * 2 - 1; }

template <class T>
static T over(const std::vector<T>& values, float t) {  // evenly spread over a life
    float place = clamp01(t) * float(values.size() - 1);
    size_t i = std::min(size_t(place), values.size() - 1);
    return i + 1 < values.size() ? mix(values[i], values[i + 1], place - float(i)) : values[i];
}

void Particles::restart() {
    if (!authored || loaded != effect) {
        authored = effect.empty() ? nullptr : findEffect(effect);
        loaded = effect;
    }
    running.assign(authored ? authored->size() : 0, {});
    age = 0;
    stopped = false;
}

bool Particles::over() const {
    if (!authored) return true;
    for (size_t i = 0; i < running.size(); i++) {
        const Emitter& e = (*authored)[i];
        if (!running[i].particles.empty()) return false;
        if (!stopped && (e.loops || age - delay - e.delay < (e.rate > 0 ? e.lasts : 0) || !running[i].burst))
            return false;
    }
    return true;
}

// A few are rings, flashes or signs, and all of them are needed.
static float thinned(float count, float share) {
    constexpr float kFew = 5;
    return std::min(count, std::max(kFew, count * share));
}

void Particles::emit(const Emitter& e, Running& r, int count) {
    Matrix place = e.follow ? Matrix{} : Matrix::of(*object());
    Quat aim = Quat::look(e.way);
    // What lies on the ground turns with its object, but signs can be read from where one looks.
    auto camera = e.mark == Mark::Own ? Camera::main() : Ref<Camera>();
    Vec3 ahead = !e.flat ? Vec3{} : camera ? camera->object()->forward() : object()->forward();
    float heading = std::atan2(ahead.x, ahead.z) / kDegrees;
    for (; count > 0; count--) {
        Particle p;
        Vec3 from{sway(), sway(), sway()};
        if (e.ring) {
            float angle = chance() * 2 * kPi;
            from = {std::sin(angle), from.y, std::cos(angle)};
        }
        float stray = e.spread * chance(), round = chance() * 360;
        Vec3 way = aim * (Quat::about(Vec3::forward(), round) * (Quat::about(Vec3::right(), stray) * Vec3::forward()));
        if (e.ring && e.spread >= 180) way = from.flat();  // away from the middle
        p.at = place * (e.at + from * e.area);
        p.way = place.turn(way * (between(e.speed) * speed));
        p.size = between(e.size) * size * (e.follow ? 1 : place.y.length());
        p.turn = between(e.turn) + turn + heading;
        p.spin = between(e.spin);
        p.age = 0;
        p.life = std::max(between(e.life), .01f);
        r.particles.push_back(p);
    }
}

void Particles::advance(float seconds) {
    if (!authored) return;
    age += seconds;
    float scale = object()->worldScale().y;
    for (size_t i = 0; i < running.size(); i++) {
        const Emitter& e = (*authored)[i];
        Running& r = running[i];
        const int burst = int(thinned(float(e.burst), share));
        Vec3 pull{0, e.gravity * weight * (e.follow ? 1 : scale), 0};
        float keep = std::exp(-e.drag * seconds);
        for (Particle& p : r.particles) {
            p.age += seconds;
            p.way = (p.way + pull * seconds) * keep;
            p.at += p.way * seconds;
            p.turn += p.spin * seconds;
        }
        std::erase_if(r.particles, [](const Particle& p) { return p.age >= p.life; });
        float time = age - delay - e.delay;
        if (stopped || time < 0) continue;
        if (!r.burst) {
            r.burst = true;
            emit(e, r, burst);
        }
        if (time < e.lasts || e.loops) {
            r.due += thinned(e.rate, share) * std::min(seconds, time);
            int count = int(r.due);
            r.due -= float(count);
            emit(e, r, std::min(count, 200));
        }
        if (e.loops && e.burst && std::fmod(time, e.lasts) < std::fmod(time - seconds, e.lasts)) emit(e, r, burst);
    }
}

void Particles::onLateFrame() {
    advance(unscaled ? std::min(Clock::unscaledDelta(), .1f) : Clock::delta());
    if (hidesWhenOver && over()) object()->hide();
}

void Particles::show(Picture& picture) const {
    if (!authored) return;
    Matrix here = Matrix::of(*object());
    for (size_t i = 0; i < running.size(); i++) {
        const Emitter& e = (*authored)[i];
        if (running[i].particles.empty()) continue;
        MarkBatch batch;
        batch.kind = e.flat ? MarkBatch::Ground : MarkBatch::Puffs;
        bool isOwn = e.mark == Mark::Own;
        batch.mark = isOwn ? sign : e.mark;
        batch.light = e.light;
        batch.first = int(picture.puffs.size());
        batch.count = int(running[i].particles.size());
        batch.order = order;
        batch.layer = uint8_t(object()->layer);
        batch.at = here.at;
        for (const Particle& p : running[i].particles) {
            float t = p.age / p.life;
            Puff puff{p.at, p.size * ::over(e.sizes, t), ::over(e.colours, t) * (isOwn ? signTint : tint), p.turn,
                      p.way * e.stretch};
            if (e.follow)
                puff.at = here * puff.at, puff.size *= here.y.length(), puff.stretch = here.turn(puff.stretch);
            picture.puffs.push_back(puff);
        }
        picture.marks.push_back(batch);
    }
}

DESCRIBE_TYPE(Particles, fields(effect, unscaled, hidesWhenOver, delay, size, speed, weight, turn, share),
              calls(restart, stop))
