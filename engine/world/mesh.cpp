#include "engine/world/mesh.h"

#include <array>
#include <map>
#include <numeric>

#include "engine/core/object.h"

Matrix Matrix::of(Vec3 at, Quat turn, Vec3 size) {
    return {turn * Vec3{size.x, 0, 0}, turn * Vec3{0, size.y, 0}, turn * Vec3{0, 0, size.z}, at};
}

Matrix Matrix::of(const Object& object) {
    Matrix here = of(object.position() + object.shift, object.rotation(), object.scale());
    ObjectRef parent = object.parent();
    return parent ? of(*parent) * here : here;
}

Matrix Matrix::inverse() const {
    Vec3 a = cross(y, z), b = cross(z, x), c = cross(x, y);  // the rows, but for their length
    float size = 1 / dot(x, a);
    Matrix back{Vec3{a.x, b.x, c.x} * size, Vec3{a.y, b.y, c.y} * size, Vec3{a.z, b.z, c.z} * size, {}};
    back.at = back.turn(at) * -1.f;
    return back;
}

void Span3::add(Vec3 p) {
    low = {std::min(low.x, p.x), std::min(low.y, p.y), std::min(low.z, p.z)};
    high = {std::max(high.x, p.x), std::max(high.y, p.y), std::max(high.z, p.z)};
}
void Span3::add(const Span3& o, const Matrix& by) {
    if (o.empty()) return;
    Vec3 at = by * o.middle(), half = o.size() * .5f;
    auto along = [&](float x, float y, float z) {
        return std::fabs(x) * half.x + std::fabs(y) * half.y + std::fabs(z) * half.z;
    };
    Vec3 reach{along(by.x.x, by.y.x, by.z.x), along(by.x.y, by.y.y, by.z.y), along(by.x.z, by.y.z, by.z.z)};
    add(at - reach);
    add(at + reach);
}

// ---- Laying points and triangles ----------------------------------------------------------------------------------

void MeshBuilder::begin(const Matrix& to, const Surface& surface) {
    place = to;
    // Normals go by the inverse transposed matrix; its length doesn't matter.
    normals = {cross(to.y, to.z), cross(to.z, to.x), cross(to.x, to.y), {}};
    if (dot(normals.x, to.x) < 0) normals = {-normals.x, -normals.y, -normals.z, {}};  // a mirrored part
    auto byte = [](float v) { return uint8_t(clamp01(v) * 255 + .5f); };
    pen.joint = uint8_t(surface.joint);
    pen.colour[0] = byte(surface.colour.r), pen.colour[1] = byte(surface.colour.g),
    pen.colour[2] = byte(surface.colour.b);
    pen.glow = byte(surface.glow);
}

int MeshBuilder::point(Vec3 at, Vec3 normal, Vec2 uv) {
    Vertex v = pen;
    v.at = place * at;
    Vec3 n = normals.turn(normal).normalized() * 127.f + Vec3{127.5f, 127.5f, 127.5f};
    v.normal[0] = uint8_t(n.x);
    v.normal[1] = uint8_t(n.y);
    v.normal[2] = uint8_t(n.z);
    v.u = int16_t(uv.x * 32767);
    v.v = int16_t(uv.y * 32767);
    mesh->vertices.push_back(v);
    return int(mesh->vertices.size()) - 1;
}

// The corners may come in any order: the normals tell which side is outside.
void MeshBuilder::triangle(int a, int b, int c) {
    const auto& v = mesh->vertices;
    Vec3 out;
    for (int corner : {a, b, c})
        out += {v[corner].normal[0] - 127.5f, v[corner].normal[1] - 127.5f, v[corner].normal[2] - 127.5f};
    Vec3 way = cross(v[b].at - v[a].at, v[c].at - v[a].at);
    if (way == Vec3{}) return;
    if (dot(way, out) < 0) std::swap(b, c);
    for (int corner : {a, b, c}) mesh->corners.push_back(uint16_t(corner));
}

int MeshBuilder::segmentsFor(const Matrix& to) const {
    float girth = std::max({to.x.length(), to.y.length(), to.z.length()});
    if (girth < .12f) return std::max(6, segments / 2);
    if (girth < .3f) return std::max(8, segments * 5 / 6);
    constexpr float kLarge = 1.5f;  // from here on corners would be seen, unless it is far away
    const int most = std::min(28, segments * 5 / 2);
    return girth < kLarge ? segments : std::min(int(float(segments) * std::sqrt(girth / kLarge) * 1.5f), most);
}

// ---- Shapes -------------------------------------------------------------------------------------------------------

// Most of a figure is spheres: all of one fineness are the same until they are put into place.
struct MeshBuilder::Globe {
    std::vector<Vec3> points;
    std::vector<uint16_t> corners;  // clockwise seen from outside

    static const Globe& of(int around) {
        static thread_local std::map<int, Globe> all;
        auto [at, isNew] = all.try_emplace(around);
        if (isNew) at->second.make(around, std::max(4, around * 2 / 3));
        return at->second;
    }
    void make(int around, int rows) {
        points.push_back(Vec3::up());
        for (int row = 1; row < rows; row++)
            for (int i = 0; i < around; i++) {
                const float down = kPi * row / rows, angle = 2 * kPi * i / around;
                points.push_back({std::sin(down) * std::sin(angle), std::cos(down), std::sin(down) * std::cos(angle)});
            }
        points.push_back(-Vec3::up());
        const int top = 0, first = 1, bottom = int(points.size()) - 1, last = first + (rows - 2) * around;
        for (int i = 0; i < around; i++) {
            const int next = (i + 1) % around;
            triangle(top, first + i, first + next);
            triangle(bottom, last + next, last + i);
            for (int row = 0; row + 2 < rows; row++) {
                const int upper = first + row * around, lower = upper + around;
                triangle(upper + i, lower + i, lower + next);
                triangle(upper + i, lower + next, upper + next);
            }
        }
    }
    void triangle(int a, int b, int c) {
        if (dot(cross(points[b] - points[a], points[c] - points[a]), points[a] + points[b] + points[c]) < 0)
            std::swap(b, c);
        for (int corner : {a, b, c}) corners.push_back(uint16_t(corner));
    }
};

void MeshBuilder::sphere(const Matrix& to, const Surface& surface) {
    begin(to, surface);
    const Globe& globe = Globe::of(segmentsFor(to));
    const int first = int(mesh->vertices.size()), isMirrored = dot(cross(to.x, to.y), to.z) < 0;
    for (Vec3 n : globe.points) point(n * .5f, n);
    for (size_t i = 0; i < globe.corners.size(); i += 3)
        for (int corner : {0, 1 + isMirrored, 2 - isMirrored})
            mesh->corners.push_back(uint16_t(first + globe.corners[i + size_t(corner)]));
}

// Each face is drawn in a little, and the gaps between faces are closed with their own corners: since the normals
// differ, light runs softly around the edges at the price of a plain box.
void MeshBuilder::box(const Matrix& to, const Surface& surface, Vec2 top, float bevel) {
    begin(to, surface);
    auto inset = [&](Vec3 axis) { return std::min(bevel / std::max(axis.length(), 1e-4f), .25f); };
    Vec3 soft{inset(to.x), inset(to.y), inset(to.z)};
    int at[3][8];  // the point of corner i (bits: x, y, z) on the face along each axis
    for (int axis = 0; axis < 3; axis++)
        for (int i = 0; i < 8; i++) {
            Vec3 side{i & 1 ? .5f : -.5f, i & 2 ? .5f : -.5f, i & 4 ? .5f : -.5f}, p = side, n;
            if (axis != 0) p.x -= side.x * 2 * soft.x;
            if (axis != 1) p.y -= side.y * 2 * soft.y;
            if (axis != 2) p.z -= side.z * 2 * soft.z;
            float height = p.y + .5f;
            p.x *= mix(1, top.x, height);
            p.z *= mix(1, top.y, height);
            if (axis == 0) n = {side.x * 2, (1 - top.x) / 2, 0};
            if (axis == 1) n = {0, side.y * 2, 0};
            if (axis == 2) n = {0, (1 - top.y) / 2, side.z * 2};
            at[axis][i] = point(p, n);
        }
    for (int axis = 0; axis < 3; axis++) {
        int bit = 1 << axis, one = 1 << (axis + 1) % 3, two = 1 << (axis + 2) % 3;
        const int* face = at[axis];
        for (int i : {0, bit}) quad(face[i], face[i | one], face[i | one | two], face[i | two]);
        const int *left = at[(axis + 1) % 3],
                  *right = at[(axis + 2) % 3];  // the edges along this axis lie between them
        for (int i = 0; i < 8; i++)
            if (!(i & bit)) quad(left[i], left[i | bit], right[i | bit], right[i]);
    }
    for (int i = 0; i < 8; i++) triangle(at[0][i], at[1][i], at[2][i]);
}

void MeshBuilder::cone(const Matrix& to, const Surface& surface, float top, float bevel) {
    begin(to, surface);
    int around = segmentsFor(to);
    float side = std::min(bevel / std::max(to.y.length(), 1e-4f), .2f);
    float in = std::min(bevel * 2 / std::max(std::min(to.x.length(), to.z.length()), 1e-4f), .3f);
    int first = int(mesh->vertices.size());
    // From the top: rim of the lid, upper and lower end of the wall, rim of the bottom.
    const struct {
        float radius, height;
        Vec2 normal;
    } rows[4] = {{top * (1 - in), .5f, {0, 1}},
                 {mix(top, 1, side), .5f - side, {1, (1 - top) / 2}},
                 {mix(top, 1, 1 - side), -.5f + side, {1, (1 - top) / 2}},
                 {1 - in, -.5f, {0, -1}}};
    for (auto& row : rows)
        for (int i = 0; i < around; i++) {
            float angle = 2 * kPi * i / around, s = std::sin(angle), c = std::cos(angle);
            point({s * row.radius / 2, row.height, c * row.radius / 2},
                  {s * row.normal.x, row.normal.y, c * row.normal.x});
        }
    for (int i = 0; i < around; i++) {
        int next = (i + 1) % around;
        for (int row = 0; row < 3; row++) {
            int upper = first + row * around, lower = upper + around;
            quad(upper + i, lower + i, lower + next, upper + next);
        }
        if (i > 0 && i + 1 < around) {
            if (top > 0) triangle(first, first + i, first + i + 1);
            int last = first + 3 * around;
            triangle(last, last + i + 1, last + i);
        }
    }
}

void MeshBuilder::ring(const Matrix& to, const Surface& surface, float thickness) {
    begin(to, surface);
    int around = std::max(segmentsFor(to), 12), tube = 6, first = int(mesh->vertices.size());
    for (int i = 0; i < around; i++)
        for (int j = 0; j < tube; j++) {
            float angle = 2 * kPi * i / around, up = 2 * kPi * j / tube;
            Vec3 out{std::sin(angle), 0, std::cos(angle)};
            Vec3 n = out * std::cos(up) + Vec3::up() * std::sin(up);
            point(out * (.5f - thickness / 2) + Vec3{n.x, n.y, n.z} * (thickness / 2), n);
        }
    for (int i = 0; i < around; i++)
        for (int j = 0; j < tube; j++) {
            int next = (i + 1) % around, above = (j + 1) % tube;
            quad(first + i * tube + above, first + i * tube + j, first + next * tube + j, first + next * tube + above);
        }
}

void MeshBuilder::gem(const Matrix& to, const Surface& surface, int sides, float top) {
    begin(to, surface);
    for (int i = 0; i < sides; i++) {
        auto way = [&](float corner) {
            const float angle = 2 * kPi * (float(i) + corner) / float(sides);
            return Vec3{std::sin(angle), 0, std::cos(angle)};
        };
        const Vec3 a = way(-.5f) * .5f, b = way(.5f) * .5f, out = way(0) + Vec3{0, (1 - top) / 2, 0}, high{0, .5f, 0};
        auto face = [&](Vec3 one, Vec3 two, Vec3 three, Vec3 four, Vec3 n) {
            quad(point(one, n), point(two, n), point(three, n), point(four, n));
        };
        face(a - high, b - high, b * top + high, a * top + high, out);
        face(a - high, b - high, -high, -high, -Vec3::up());
        if (top > 0) face(a * top + high, b * top + high, high, high, Vec3::up());
    }
}

static float area(Vec2 a, Vec2 b, Vec2 c) { return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x); }

// Cuts off one corner after another, where none of the others lies in the triangle.
static std::vector<std::array<int, 3>> filled(const std::vector<Vec2>& outline) {
    std::vector<int> left(outline.size());
    std::iota(left.begin(), left.end(), 0);
    std::vector<std::array<int, 3>> triangles;
    for (size_t tried = 0, i = 0; left.size() > 2; i++) {
        const size_t count = left.size();
        const int a = left[i % count], b = left[(i + 1) % count], c = left[(i + 2) % count];
        auto inside = [&](int p) {
            return p != a && p != b && p != c && area(outline[a], outline[b], outline[p]) >= 0 &&
                   area(outline[b], outline[c], outline[p]) >= 0 && area(outline[c], outline[a], outline[p]) >= 0;
        };
        const bool free = area(outline[a], outline[b], outline[c]) > 0 && std::ranges::none_of(left, inside);
        if (!free && tried++ < count) continue;
        triangles.push_back({a, b, c});
        left.erase(left.begin() + long((i + 1) % count));
        tried = 0;
    }
    return triangles;
}

// Its edge is a quarter of a circle in three steps, in front as well as behind.
void MeshBuilder::plate(const Matrix& to, const Surface& surface, const std::vector<Vec2>& outline, float bevel) {
    begin(to, surface);
    const int count = int(outline.size()), first = int(mesh->vertices.size());
    float turning = 0;
    for (int i = 1; i + 1 < count; i++) turning += area(outline[0], outline[i], outline[i + 1]);
    const std::vector<Vec2> around =
        turning > 0 ? outline : std::vector<Vec2>(outline.rbegin(), outline.rend());  // against the clock
    auto side = [&](int i) {
        const Vec2 way = around[size_t(i + 1) % count] - around[size_t(i + count) % count];
        return Vec2{way.y, -way.x} / std::max(way.length(), 1e-6f);
    };
    const float deep = std::min(bevel / std::max(to.z.length(), 1e-4f), .5f);
    const Vec2 in{bevel / std::max(to.x.length(), 1e-4f), bevel / std::max(to.y.length(), 1e-4f)};
    constexpr int kSteps = 3;
    std::vector<Vec2> face;
    for (int row = 0; row < 2 * kSteps; row++) {
        const bool isBack = row >= kSteps;
        const float angle = kPi / 2 * float(isBack ? 2 * kSteps - 1 - row : row) / (kSteps - 1);  // 0: on the face
        const float up = std::cos(angle), out = std::sin(angle), height = .5f - deep * (1 - up);
        for (int i = 0; i < count; i++) {
            const Vec2 before = side(i - 1), after = side(i);
            Vec2 n = before + after;
            n = n / std::max(n.length(), 1e-6f);
            const Vec2 at = around[i] - n * in * ((1 - out) / std::max(n.x * after.x + n.y * after.y, .4f));
            point({at.x, at.y, isBack ? -height : height}, {n.x * out, n.y * out, isBack ? -up : up});
            if (row == 0) face.push_back(at);
        }
    }
    for (int row = 0; row + 1 < 2 * kSteps; row++)
        for (int i = 0; i < count; i++) {
            const int a = first + row * count, next = (i + 1) % count;
            quad(a + i, a + count + i, a + count + next, a + next);
        }
    for (auto [a, b, c] : filled(face)) {
        triangle(first + a, first + b, first + c);
        const int back = first + (2 * kSteps - 1) * count;
        triangle(back + a, back + b, back + c);
    }
}

void MeshBuilder::tube(const Matrix& to, const Surface& surface, const std::vector<Vec2>& path, float thickness,
                       float top) {
    begin(to, surface);
    const int last = int(path.size()) - 1, around = std::max(6, segments / 2), first = int(mesh->vertices.size());
    constexpr int kSteps = 5;  // from one point to the next
    auto corner = [&](int i) { return path[size_t(std::clamp(i, 0, last))]; };
    int rows = 0;
    auto row = [&](Vec2 at, Vec2 way, float radius, float along) {  // `along`: -1 and 1 at its very ends
        const float out = std::sqrt(std::max(0.f, 1 - along * along));
        for (int i = 0; i < around; i++) {
            const float angle = 2 * kPi * float(i) / float(around);
            const Vec2 aside = Vec2{way.y, -way.x} * (std::cos(angle) * out);
            const Vec3 n{aside.x + way.x * along, aside.y + way.y * along, std::sin(angle) * out};
            point(Vec3{at.x, at.y, 0} + n * radius, n);
        }
        rows++;
    };
    for (int i = 0; i <= last * kSteps; i++) {
        const int from = std::min(i / kSteps, last - 1);
        const float t = float(i - from * kSteps) / kSteps;
        const Vec2 a = corner(from - 1), b = corner(from), c = corner(from + 1), d = corner(from + 2);
        const Vec2 bend = a * 2 - b * 5 + c * 4 - d, twist = b * 3 - a - c * 3 + d;
        const Vec2 at = b + ((c - a) * t + bend * (t * t) + twist * (t * t * t)) * .5f;
        Vec2 way = c - a + bend * (2 * t) + twist * (3 * t * t);
        way = way / std::max(way.length(), 1e-6f);
        const float radius = thickness / 2 * mix(1, top, float(i) / float(last * kSteps));
        if (i == 0)
            for (float along : {-1.f, -.7f}) row(at, way, radius, along);
        row(at, way, radius, 0);
        if (i == last * kSteps)
            for (float along : {.7f, 1.f}) row(at, way, radius, along);
    }
    for (int i = 0; i + 1 < rows; i++)
        for (int j = 0; j < around; j++) {
            const int a = first + i * around, next = (j + 1) % around;
            quad(a + j, a + around + j, a + around + next, a + next);
        }
}

void MeshBuilder::plane(const Matrix& to, const Surface& surface) {
    begin(to, surface);
    int a = point({-.5f, 0, -.5f}, Vec3::up(), {0, 0}), b = point({-.5f, 0, .5f}, Vec3::up(), {0, 1});
    int c = point({.5f, 0, .5f}, Vec3::up(), {1, 1}), d = point({.5f, 0, -.5f}, Vec3::up(), {1, 0});
    quad(a, b, c, d);
}

void MeshBuilder::add(const Mesh& other, const Matrix* pose) {
    int first = int(mesh->vertices.size()), joint = -1;
    for (Vertex v : other.vertices) {
        if (v.joint != joint) begin(pose[joint = v.joint], {});
        Vec3 normal{v.normal[0] - 127.5f, v.normal[1] - 127.5f, v.normal[2] - 127.5f};
        v.at = place * v.at;
        normal = normals.turn(normal).normalized() * 127.f + Vec3{127.5f, 127.5f, 127.5f};
        v.normal[0] = uint8_t(normal.x);
        v.normal[1] = uint8_t(normal.y);
        v.normal[2] = uint8_t(normal.z);
        v.joint = 0;
        mesh->vertices.push_back(v);
    }
    for (size_t i = 0; i + 2 < other.corners.size(); i += 3)
        triangle(first + other.corners[i], first + other.corners[i + 1], first + other.corners[i + 2]);
}

MeshRef MeshBuilder::finish() {
    for (auto& v : mesh->vertices) {
        if (mesh->spans.size() <= v.joint) mesh->spans.resize(v.joint + 1);
        mesh->spans[v.joint].add(v.at);
    }
    mesh->vertices.shrink_to_fit();
    mesh->corners.shrink_to_fit();
    auto done = std::move(mesh);
    mesh = std::make_shared<Mesh>();
    return done;
}
