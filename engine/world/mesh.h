#pragma once
// Rounded shapes as triangles, without any graphics library. Figures, houses and arenas are all made of them.
// Vertices cost time, the number of parts doesn't: parts that move together are merged into one mesh.
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/math.h"

class Object;

// Where the three axes and the origin of a thing go.
struct Matrix {
    Vec3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, at;
    bool operator==(const Matrix&) const = default;
    Vec3 turn(Vec3 way) const { return x * way.x + y * way.y + z * way.z; }
    Vec3 operator*(Vec3 p) const { return turn(p) + at; }
    Matrix operator*(const Matrix& o) const { return {turn(o.x), turn(o.y), turn(o.z), *this * o.at}; }

    Matrix inverse() const;  // of one that doesn't flatten

    static Matrix of(Vec3 at, Quat turn = {}, Vec3 size = {1, 1, 1});
    static Matrix of(const Object& object);          // its placement in the world
    static Matrix mirror() { return {{-1, 0, 0}}; }  // in x
};

struct Vertex {
    Vec3 at;
    uint8_t normal[3];  // 0 to 255 stands for -1 to 1
    uint8_t joint;      // which of the figure's joints carries it
    uint8_t colour[3];
    uint8_t glow;  // 255: shines by itself, whatever the light
    int16_t u, v;  // 0 to 32767 stands for 0 to 1
};

struct Span3 {
    Vec3 low{1e9f, 1e9f, 1e9f}, high{-1e9f, -1e9f, -1e9f};
    bool empty() const { return low.x > high.x; }
    void add(Vec3 point);
    void add(const Span3& turned, const struct Matrix& by);
    Vec3 middle() const { return (low + high) * .5f; }
    Vec3 size() const { return high - low; }
};

struct Mesh {
    std::vector<Vertex> vertices;
    std::vector<uint16_t> corners;  // three a triangle, clockwise seen from outside
    std::vector<Span3> spans;       // what hangs on each joint, seen from there
};
using MeshRef = std::shared_ptr<const Mesh>;

// All shapes are one unit wide, high and deep around their middle; a matrix brings them into place.
class MeshBuilder {
public:
    struct Surface {
        Colour colour;
        float glow = 0;
        int joint = 0;
    };
    explicit MeshBuilder(int segments = 12) : segments(segments) {}  // of a large sphere's girth; small ones get fewer

    void sphere(const Matrix& place, const Surface& surface);
    // Edges are softened by `bevel`, in units of the world. `top` narrows the upper end: {1, 0} makes a roof.
    void box(const Matrix& place, const Surface& surface, Vec2 top = {1, 1}, float bevel = .02f);
    void cone(const Matrix& place, const Surface& surface, float top = 0, float bevel = .02f);  // top 1: a cylinder
    void ring(const Matrix& place, const Surface& surface, float thickness = .2f);              // lies flat
    void gem(const Matrix& place, const Surface& surface, int sides, float top = 0);  // a cone with flat sides
    // Cut out of a board: the outline lies in x and y and doesn't cross itself. Its edges are rounded by `bevel`.
    void plate(const Matrix& place, const Surface& surface, const std::vector<Vec2>& outline, float bevel = .03f);
    // A bent rod with round ends, through all points of a path in x and y. `top` is how thick its end is by its start.
    void tube(const Matrix& place, const Surface& surface, const std::vector<Vec2>& path, float thickness,
              float top = 1);
    void plane(const Matrix& place, const Surface& surface);  // a square that faces up, with u and v from 0 to 1

    void add(const Mesh& other, const Matrix* pose);  // all of it, as it stands with its joints there; they become one

    MeshRef finish();
    bool fits(size_t more = 0) const { return mesh->vertices.size() + more < 65536; }

private:
    struct Globe;
    void begin(const Matrix& place, const Surface& surface);
    int point(Vec3 at, Vec3 normal, Vec2 uv = {});
    void triangle(int a, int b, int c);
    void quad(int a, int b, int c, int d) { triangle(a, b, c), triangle(a, c, d); }
    int segmentsFor(const Matrix& place) const;

    int segments;
    std::shared_ptr<Mesh> mesh = std::make_shared<Mesh>();
    Matrix place, normals;
    Vertex pen{};
};
