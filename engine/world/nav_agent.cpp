#include "engine/world/nav_agent.h"

#include "engine/world/collider.h"

DESCRIBE_TYPE(NavGround, fields(radius, height, step))
DESCRIBE_TYPE(NavAgent, fields(speed, acceleration, turning, stopping, radius))
DESCRIBE_TYPE(NavObstacle, fields(radius))

const NavMesh& NavGround::mesh() {
    if (made) return *made;
    survey();
    made = making.get();
    turnGates();
    return *made;
}
void NavGround::turnGates() {
    for (size_t i = 0; i < gates.size(); i++) made->openGate(i, !(gates[i] && gates[i]->active()));
}

void NavGround::survey() {
    if (made || making.valid()) return;
    Terrain terrain{.radius = radius, .height = height, .step = step};
    std::vector<int> layers;
    for (auto& c : object()->allBelow<Collider>(Hidden::With)) {
        ObjectRef o = c->object();
        Terrain::Piece piece{c->body().shape, {o->worldPosition(), o->worldRotation(), o->worldScale()}};
        if (auto gate = o->get<NavObstacle>()) {
            terrain.gates.push_back(piece);
            gates.push_back(gate);
        } else if (c->active() && !c->trigger) {
            terrain.pieces.push_back(piece);
            layers.push_back(o->layer);
        }
    }
    // Nobody walks on top of walls, unless the ground itself is on their layer.
    if (std::count(layers.begin(), layers.end(), kFloorLayer))
        for (size_t i = 0; i < layers.size(); i++) terrain.pieces[i].walkable = layers[i] != kWallLayer;
    making = std::async(std::launch::async, [terrain] { return std::make_unique<NavMesh>(terrain); });
}

void NavAgent::walkTo(Vec3 goal) {
    if (active()) walker.destination = goal;
}
void NavAgent::stop() { walker = {}; }
float NavAgent::remaining() const {
    if (!walker.destination) return 0;
    bool planned = !walker.corners.empty() && distance(walker.plannedFor, *walker.destination) < .01f;
    return planned ? walker.remaining : (*walker.destination - object()->worldPosition()).flat().length();
}

std::optional<NavMesh::Path> findPath(Vec3 from, Vec3 to) {
    auto ground = findFirst<NavGround>();
    return ground ? ground->mesh().path(from, to) : std::nullopt;
}

void stepAgents() {
    auto ground = findFirst<NavGround>();
    if (ground && ground->made) ground->turnGates();

    std::vector<NavAgent*> agents;
    std::vector<Walker*> walkers;
    forEach<NavAgent>([&](NavAgent& a) {
        if (!a.active()) return;
        a.walker.position = a.object()->worldPosition();
        a.walker.speed = a.speed;
        a.walker.acceleration = a.acceleration;
        a.walker.stopping = a.stopping;
        a.walker.radius = a.radius;
        agents.push_back(&a);
        walkers.push_back(&a.walker);
    });
    std::vector<Standing> standing;
    forEach<NavObstacle>([&](NavObstacle& o) {
        if (!o.active()) return;
        auto agent = o.get<NavAgent>();
        if (!agent || !agent->active()) standing.push_back({o.object()->worldPosition(), o.radius});
    });
    bool anyoneWalks = std::ranges::any_of(walkers, [](Walker* w) { return w->destination.has_value(); });
    stepWalkers(ground && anyoneWalks ? &ground->mesh() : nullptr, walkers, standing, Clock::delta());

    for (NavAgent* a : agents) {
        if (!a->walker.destination || a->walker.velocity == Vec3{}) continue;
        ObjectRef o = a->object();
        o->setWorldPosition(a->walker.position);
        Quat now = o->worldRotation(), goal = Quat::look(a->walker.velocity.flat());
        float turn = angleBetween(now, goal), most = a->turning * Clock::delta();
        o->setWorldRotation(turn <= most ? goal : slerp(now, goal, most / turn));
    }
}
