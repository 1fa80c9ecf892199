#pragma once
// Particles, trails, lines and decals as triangles for one camera, and the texture with their shapes.
// For files of this folder only.
#include "engine/world/picture.h"

struct MarkMesh {
    std::vector<Vertex> vertices;
    std::vector<uint32_t> corners;
    void clear() { vertices.clear(), corners.clear(); }
    void add(const Picture& picture, const MarkBatch& batch, const CameraView& camera);

private:
    void quad(const Vec3 (&at)[4], const Vec2 (&uv)[4], Mark mark, const Colour (&colours)[2], float light);
    void puffs(const Puff* first, int count, const MarkBatch& batch, const CameraView& view);
    void ribbon(const Puff* first, int count, const MarkBatch& batch, const Matrix& camera);
    void ground(const Puff* first, int count, const MarkBatch& batch);
};

constexpr int kMarkSide = 96, kMarksAcross = 8;
std::vector<uint8_t> drawMarks();  // kMarksAcross² marks in one picture: grey, premultiplied, four bytes a pixel
