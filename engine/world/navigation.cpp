#include "engine/world/navigation.h"

#include <DetourNavMesh.h>
#include <DetourNavMeshBuilder.h>
#include <DetourNavMeshQuery.h>
#include <Recast.h>

#include <array>
#include <utility>

namespace {

constexpr int kMostCells = 512;  // a side: a wide terrain is looked at less closely
constexpr unsigned char kOpenGround = RC_WALKABLE_AREA;
constexpr int kMostGates = kOpenGround - 1;
constexpr float kSteepest = 50;  // degrees that can be walked up

Vec3 vec(const float* p) { return {p[0], p[1], p[2]}; }
float levelDistance(Vec3 a, Vec3 b) { return (a - b).flat().length(); }

Vec3 put(const Placement& at, Vec3 local) { return at.position + at.rotation * (local * at.scale); }

// The surface of a shape, round ones with twelve sides.
Triangles surface(const Shape& shape, const Placement& at) {
    Triangles t;
    if (shape.kind == ShapeKind::Mesh) {
        if (shape.mesh) t = *shape.mesh;
        for (Vec3& p : t.points) p = put(at, p + shape.centre);
        return t;
    }
    bool box = shape.kind == ShapeKind::Box;
    int sides = box ? 4 : 12;
    Vec3 half = shape.size / 2;
    for (int i = 0; i < sides; i++) {
        float angle = (i + .5f) * 2 * kPi / sides, reach = box ? std::sqrt(2.f) : 1;
        Vec3 rim{std::cos(angle) * reach * half.x, half.y, std::sin(angle) * reach * half.z};
        t.points.push_back(put(at, shape.centre + rim));
        t.points.push_back(put(at, shape.centre + Vec3{rim.x, -rim.y, rim.z}));
        int top = i * 2, next = (i + 1) % sides * 2;
        t.corners.insert(t.corners.end(), {top, next, top + 1, next, next + 1, top + 1});
        if (i > 1) t.corners.insert(t.corners.end(), {0, top - 2, top, 1, top - 1, top + 1});
    }
    return t;
}

template <auto release>
struct Release {
    void operator()(auto* p) const { release(p); }
};
template <class T, auto release>
using Owned = std::unique_ptr<T, Release<release>>;

}  // namespace

struct NavMesh::Data {
    Owned<dtNavMesh, dtFreeNavMesh> mesh;
    Owned<dtNavMeshQuery, dtFreeNavMeshQuery> query;
    dtQueryFilter open;
    std::vector<std::vector<dtPolyRef>> gates;
    std::vector<bool> isOpen;
    float radius = 1, height = 4;

    struct Spot {
        dtPolyRef ground = 0;
        Vec3 place;
    };
    Spot nearest(Vec3 p, float reach) const {
        Spot s;
        float extents[] = {reach, height * 2, reach}, found[3];
        query->findNearestPoly(&p.x, extents, &open, &s.ground, found);
        if (s.ground) s.place = vec(found);
        return s;
    }
    // Looks further and further away.
    Spot nearestAnywhere(Vec3 p) const {
        for (float reach : {2.f, 8.f, 40.f})
            if (Spot s = nearest(p, reach); s.ground) return s;
        return {};
    }
    float heightAt(dtPolyRef ground, Vec3 p) const {
        query->getPolyHeight(ground, &p.x, &p.y);
        return p.y;
    }
};

NavMesh::~NavMesh() = default;

// Recast's usual way: the surfaces become columns of cells, the cells where a walker fits become regions, these become
// polygons. Each gate is a region of its own, so that it can be closed by a flag.
NavMesh::NavMesh(const Terrain& terrain) : data(std::make_unique<Data>()) {
    std::vector<float> points;
    std::vector<int> corners;
    std::vector<unsigned char> areas;
    for (const Terrain::Piece& piece : terrain.pieces) {
        Triangles t = surface(piece.shape, piece.at);
        int first = int(points.size() / 3);
        for (Vec3 p : t.points) points.insert(points.end(), {p.x, p.y, p.z});
        for (size_t i = 0; i + 2 < t.corners.size(); i += 3) {
            Vec3 a = t.points[t.corners[i]], b = t.points[t.corners[i + 1]], c = t.points[t.corners[i + 2]];
            float up = std::fabs(cross(b - a, c - a).normalized().y);
            areas.push_back(piece.walkable && up > std::cos(kSteepest * kDegrees) ? kOpenGround : RC_NULL_AREA);
            for (int k = 0; k < 3; k++) corners.push_back(first + t.corners[i + k]);
        }
    }
    if (areas.empty()) return;

    rcContext log(false);
    rcConfig c{};
    rcCalcBounds(points.data(), int(points.size() / 3), c.bmin, c.bmax);
    c.cs = std::max({terrain.radius / 3, (c.bmax[0] - c.bmin[0]) / kMostCells, (c.bmax[2] - c.bmin[2]) / kMostCells});
    c.ch = std::min(terrain.step / 2, .2f);
    c.bmax[1] += terrain.height;
    rcCalcGridSize(c.bmin, c.bmax, c.cs, &c.width, &c.height);
    int headroom = int(std::ceil(terrain.height / c.ch)), climb = int(terrain.step / c.ch);

    Owned<rcHeightfield, rcFreeHeightField> solid(rcAllocHeightfield());
    Owned<rcCompactHeightfield, rcFreeCompactHeightfield> field(rcAllocCompactHeightfield());
    Owned<rcContourSet, rcFreeContourSet> contours(rcAllocContourSet());
    Owned<rcPolyMesh, rcFreePolyMesh> polys(rcAllocPolyMesh());
    Owned<rcPolyMeshDetail, rcFreePolyMeshDetail> heights(rcAllocPolyMeshDetail());
    bool good = rcCreateHeightfield(&log, *solid, c.width, c.height, c.bmin, c.bmax, c.cs, c.ch) &&
                rcRasterizeTriangles(&log, points.data(), int(points.size() / 3), corners.data(), areas.data(),
                                     int(areas.size()), *solid, climb);
    if (!good) return;
    rcFilterLowHangingWalkableObstacles(&log, climb, *solid);
    rcFilterWalkableLowHeightSpans(&log, headroom, *solid);
    good = rcBuildCompactHeightfield(&log, headroom, climb, *solid, *field) &&
           rcErodeWalkableArea(&log, int(std::ceil(terrain.radius / c.cs)), *field);
    if (!good) return;
    size_t gates = std::min<size_t>(terrain.gates.size(), kMostGates);
    for (size_t i = 0; i < gates; i++) {
        const Terrain::Piece& gate = terrain.gates[i];
        float outline[12], low = INFINITY, high = -INFINITY;
        for (int k = 0; k < 4; k++) {
            Vec3 half = gate.shape.size * gate.at.scale / 2 + Vec3{terrain.radius, 0, terrain.radius};
            Vec3 corner{k == 0 || k == 3 ? -half.x : half.x, 0, k < 2 ? -half.z : half.z};
            Vec3 p = put(gate.at, gate.shape.centre) + gate.at.rotation * corner;
            std::copy_n(&p.x, 3, outline + k * 3);
            low = std::min(low, p.y - half.y - terrain.step);
            high = std::max(high, p.y + half.y);
        }
        rcMarkConvexPolyArea(&log, outline, 4, low, high, (unsigned char)(i + 1), *field);
    }
    good = rcBuildDistanceField(&log, *field) && rcBuildRegions(&log, *field, 0, 8, 20) &&
           rcBuildContours(&log, *field, 1.3f, int(40 / c.cs), *contours) &&
           rcBuildPolyMesh(&log, *contours, DT_VERTS_PER_POLYGON, *polys) &&
           rcBuildPolyMeshDetail(&log, *polys, *field, c.cs * 6, c.ch, *heights);
    if (!good || !polys->npolys) return;
    for (int i = 0; i < polys->npolys; i++) polys->flags[i] = polys->areas[i] == kOpenGround;

    dtNavMeshCreateParams p{};
    p.verts = polys->verts;
    p.vertCount = polys->nverts;
    p.polys = polys->polys;
    p.polyAreas = polys->areas;
    p.polyFlags = polys->flags;
    p.polyCount = polys->npolys;
    p.nvp = polys->nvp;
    p.detailMeshes = heights->meshes;
    p.detailVerts = heights->verts;
    p.detailVertsCount = heights->nverts;
    p.detailTris = heights->tris;
    p.detailTriCount = heights->ntris;
    p.walkableHeight = terrain.height;
    p.walkableRadius = terrain.radius;
    p.walkableClimb = terrain.step;
    std::copy_n(polys->bmin, 3, p.bmin);
    std::copy_n(polys->bmax, 3, p.bmax);
    p.cs = c.cs;
    p.ch = c.ch;
    p.buildBvTree = true;
    unsigned char* tile = nullptr;
    int size = 0;
    if (!dtCreateNavMeshData(&p, &tile, &size)) return;
    Owned<dtNavMesh, dtFreeNavMesh> mesh(dtAllocNavMesh());
    if (dtStatusFailed(mesh->init(tile, size, DT_TILE_FREE_DATA))) return;
    data->mesh = std::move(mesh);
    data->query.reset(dtAllocNavMeshQuery());
    data->query->init(data->mesh.get(), 2048);
    data->open.setIncludeFlags(1);
    data->radius = terrain.radius;
    data->height = terrain.height;

    data->gates.resize(terrain.gates.size());
    data->isOpen.resize(terrain.gates.size(), false);
    const dtMeshTile* all = std::as_const(*data->mesh).getTile(0);
    dtPolyRef first = data->mesh->getPolyRefBase(all);
    for (int i = 0; i < all->header->polyCount; i++)
        if (int area = all->polys[i].getArea(); area != kOpenGround)
            data->gates[size_t(area - 1)].push_back(first | dtPolyRef(i));
}

void NavMesh::openGate(size_t gate, bool open) {
    if (!data->mesh || gate >= data->gates.size() || data->isOpen[gate] == open) return;
    data->isOpen[gate] = open;
    for (dtPolyRef ground : data->gates[gate]) data->mesh->setPolyFlags(ground, open);
}

std::optional<NavMesh::Path> NavMesh::path(Vec3 from, Vec3 to) const {
    if (!data->mesh) return {};
    auto start = data->nearestAnywhere(from), end = data->nearestAnywhere(to);
    if (!start.ground || !end.ground) return {};
    std::array<dtPolyRef, 256> grounds;
    int count = 0;
    dtStatus status = data->query->findPath(start.ground, end.ground, &start.place.x, &end.place.x, &data->open,
                                            grounds.data(), &count, int(grounds.size()));
    if (dtStatusFailed(status) || !count) return {};
    Path path;
    path.partial = grounds[size_t(count - 1)] != end.ground || levelDistance(end.place, to) > 2 * data->radius;
    if (grounds[size_t(count - 1)] != end.ground)
        data->query->closestPointOnPoly(grounds[size_t(count - 1)], &end.place.x, &end.place.x, nullptr);
    std::array<float, 3 * 128> corners;
    int found = 0;
    data->query->findStraightPath(&start.place.x, &end.place.x, grounds.data(), count, corners.data(), nullptr, nullptr,
                                  &found, int(corners.size() / 3));
    for (int i = 1; i < found; i++) path.corners.push_back(vec(&corners[size_t(i) * 3]));
    if (path.corners.empty()) path.corners.push_back(end.place);
    return path;
}

bool NavMesh::clear(Vec3 from, Vec3 to) const {
    if (!data->mesh) return false;
    auto start = data->nearest(from, 1);
    if (!start.ground || levelDistance(start.place, from) > .1f) return false;
    float reached = 0, normal[3];
    int count = 0;
    data->query->raycast(start.ground, &start.place.x, &to.x, &data->open, &reached, normal, nullptr, &count, 0);
    return reached > 1;
}

Vec3 NavMesh::step(Vec3 from, Vec3 way) const {
    if (!data->mesh) return from;
    auto start = data->nearest(from, 4);
    if (!start.ground) return from;
    Vec3 off = (start.place - from).flat();
    if (off.length() > .1f) return from + moveTowards({}, off, way.length());
    float lift = from.y - data->heightAt(start.ground, start.place);
    Vec3 end = start.place + way.flat(), reached;
    std::array<dtPolyRef, 32> grounds;
    int count = 0;
    data->query->moveAlongSurface(start.ground, &start.place.x, &end.x, &data->open, &reached.x, grounds.data(), &count,
                                  int(grounds.size()));
    if (!count) return from;
    reached.y = data->heightAt(grounds[size_t(count - 1)], reached) + lift;
    return reached;
}
