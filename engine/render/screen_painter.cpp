/*
 * Puts prepared batches of triangles on the window with OpenGL, each batch tinted by its vertex
 * colours and filled from the atlas, from a texture of its own or from nothing but the tint. A
 * draw first notes the caller's GL state, then sends changed atlas pages to an array texture,
 * unless the paint is a repeated one, and last sends vertices and indices and goes through the
 * batches in order. The upload has to come first because the batches sample the pages it fills.
 * The GL names live in Work from constructor to destructor, and all of it needs a current GL
 * context.
 */
#include "engine/render/screen_painter.h"

#define GL_GLEXT_PROTOTYPES
#include <GL/glcorearb.h>

#include <algorithm>
#include <array>
#include <cstddef>
#include <stdexcept>

#include "engine/screen/atlas.h"
#include "engine/screen/paint.h"

namespace {
// Positions are pixels counted from the lower left, like gl_FragCoord and the scissor box, so
// nothing is flipped: x = 600 in a width of 800 becomes 0.5. The page stays a whole number to pick
// a layer, while grey goes from 0..255 to 0..1. Both are flat, so no page between two others can
// come out of interpolation.
const char* kVertexShader = R"(
uniform vec2 size;
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 place;
layout(location = 2) in vec4 colour;
layout(location = 3) in vec2 pageAndGrey;
out vec2 uv;
out vec4 tint;
flat out vec2 extra;
void main() {
    gl_Position = vec4(position / size * 2.0 - 1.0, 0.0, 1.0);
    uv = place;
    tint = colour;
    extra = vec2(pageAndGrey.x, pageAndGrey.y / 255.0);
})";

// Defines choose the variant. Grey 0 keeps the colour, 1 leaves only its brightness. The mask is a
// rounded box with an edge one pixel soft: with radius 8 and half width 50, a point level with the
// middle has full cover at 49.5, half at 50 and none at 50.5. Outside the solid box the picture
// fades over paling pixels, the farther axis counting: 5 pixels out with a paling of 20 leaves
// 0.75. Both factors scale all of c, because colours are premultiplied and must shrink together
// with alpha.
const char* kPixelShader = R"(
#ifdef OWN_TEXTURE
uniform sampler2D picture;
#else
uniform sampler2DArray picture;
#endif
#ifdef MASK
uniform vec4 mask;  // its middle, and half its size
uniform float radius;
uniform vec4 solid;  // its lower left and upper right corner
uniform float paling;
#endif
in vec2 uv;
in vec4 tint;
flat in vec2 extra;
out vec4 result;
void main() {
#if defined(PLAIN)
    vec4 c = tint;
#elif defined(OWN_TEXTURE)
    vec4 c = texture(picture, uv) * tint;
#else
    vec4 c = texture(picture, vec3(uv, extra.x)) * tint;
#endif
    c.rgb = mix(c.rgb, vec3(dot(c.rgb, vec3(0.299, 0.587, 0.114))), extra.y);
#ifdef MASK
    vec2 beyond = abs(gl_FragCoord.xy - mask.xy) - mask.zw + radius;
    c *= clamp(0.5 + radius - length(max(beyond, 0.0)), 0.0, 1.0);
    vec2 outside = max(solid.xy - gl_FragCoord.xy, gl_FragCoord.xy - solid.zw);
    c *= clamp(1.0 - max(outside.x, outside.y) / paling, 0.0, 1.0);
#endif
    result = c;
})";

unsigned compile(unsigned kind, const std::string& defines, const char* text) {
    // The version must stand before everything else in GLSL, so the defines go between it and the
    // text. The string is kept in a variable because parts points into it.
    const std::string head = "#version 330 core\n" + defines;
    const char* parts[] = {head.c_str(), text};
    unsigned shader = glCreateShader(kind);
    glShaderSource(shader, 2, parts, nullptr);
    glCompileShader(shader);
    int good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (good) return shader;
    char log[2000] = "";
    glGetShaderInfoLog(shader, sizeof log, nullptr, log);
    throw std::runtime_error(std::string("the screen's shader doesn't compile: ") + log);
}

// Locations stay -1 where a variant lacks the uniform, and GL ignores setting those. The sampler's
// uniform is never set and so keeps its default, texture unit 0, which is the unit KeptState makes
// active.
struct Program {
    unsigned id = 0;
    int size = -1, mask = -1, radius = -1, solid = -1, paling = -1;

    void make(std::string defines, bool masked) {
        if (masked) defines += "#define MASK\n";
        unsigned vertex = compile(GL_VERTEX_SHADER, defines, kVertexShader);
        unsigned pixel = compile(GL_FRAGMENT_SHADER, defines, kPixelShader);
        id = glCreateProgram();
        glAttachShader(id, vertex);
        glAttachShader(id, pixel);
        glLinkProgram(id);
        // Attached shaders are only marked here; they go when the program is deleted.
        glDeleteShader(vertex);
        glDeleteShader(pixel);
        size = glGetUniformLocation(id, "size");
        mask = glGetUniformLocation(id, "mask");
        radius = glGetUniformLocation(id, "radius");
        solid = glGetUniformLocation(id, "solid");
        paling = glGetUniformLocation(id, "paling");
    }
};

// Everything that drawing the screen changes, put back at the end.
class KeptState {
public:
    // The active unit is read before switching to unit 0, since the texture and sampler bindings
    // asked for afterwards are those of the active unit.
    KeptState() {
        glGetIntegerv(GL_ACTIVE_TEXTURE, &unit);
        glActiveTexture(GL_TEXTURE0);
        for (auto& [name, value] : numbers) glGetIntegerv(name, &value);
        for (auto& [name, on] : switches) on = glIsEnabled(name);
        glGetIntegerv(GL_VIEWPORT, viewport);
        glGetIntegerv(GL_SCISSOR_BOX, scissor);
        glGetIntegerv(GL_POLYGON_MODE, polygonMode);
        glGetBooleanv(GL_COLOR_WRITEMASK, colourMask);
    }
    ~KeptState() {
        // Finds a number by its GL name; a name not in the list gives 0, which would unbind
        // instead of restoring.
        auto value = [&](unsigned name) {
            for (auto& [n, v] : numbers)
                if (n == name) return unsigned(v);
            return 0u;
        };
        glUseProgram(value(GL_CURRENT_PROGRAM));
        // The index buffer's binding belongs to the vertex array, so it comes back with it and
        // isn't in the list.
        glBindVertexArray(value(GL_VERTEX_ARRAY_BINDING));
        glBindBuffer(GL_ARRAY_BUFFER, value(GL_ARRAY_BUFFER_BINDING));
        glBindBuffer(GL_PIXEL_UNPACK_BUFFER, value(GL_PIXEL_UNPACK_BUFFER_BINDING));
        glBindTexture(GL_TEXTURE_2D, value(GL_TEXTURE_BINDING_2D));
        glBindTexture(GL_TEXTURE_2D_ARRAY, value(GL_TEXTURE_BINDING_2D_ARRAY));
        glBindSampler(0, value(GL_SAMPLER_BINDING));
        glBlendEquationSeparate(value(GL_BLEND_EQUATION_RGB), value(GL_BLEND_EQUATION_ALPHA));
        glBlendFuncSeparate(value(GL_BLEND_SRC_RGB), value(GL_BLEND_DST_RGB), value(GL_BLEND_SRC_ALPHA),
                            value(GL_BLEND_DST_ALPHA));
        glPixelStorei(GL_UNPACK_ALIGNMENT, int(value(GL_UNPACK_ALIGNMENT)));
        glPixelStorei(GL_UNPACK_ROW_LENGTH, int(value(GL_UNPACK_ROW_LENGTH)));
        for (auto& [name, on] : switches) on ? glEnable(name) : glDisable(name);
        glViewport(viewport[0], viewport[1], viewport[2], viewport[3]);
        glScissor(scissor[0], scissor[1], scissor[2], scissor[3]);
        glPolygonMode(GL_FRONT_AND_BACK, unsigned(polygonMode[0]));
        glColorMask(colourMask[0], colourMask[1], colourMask[2], colourMask[3]);
        // Last, because the texture bindings above have to go to unit 0, where they were read.
        glActiveTexture(unsigned(unit));
    }

private:
    int unit = 0, viewport[4], scissor[4], polygonMode[2];
    unsigned char colourMask[4];
    // Whatever the destructor asks value() for must be listed here, and the array's size must grow
    // with the list.
    std::array<std::pair<unsigned, int>, 15> numbers{{{GL_CURRENT_PROGRAM, 0},
                                                      {GL_VERTEX_ARRAY_BINDING, 0},
                                                      {GL_ARRAY_BUFFER_BINDING, 0},
                                                      {GL_PIXEL_UNPACK_BUFFER_BINDING, 0},
                                                      {GL_TEXTURE_BINDING_2D, 0},
                                                      {GL_TEXTURE_BINDING_2D_ARRAY, 0},
                                                      {GL_SAMPLER_BINDING, 0},
                                                      {GL_BLEND_EQUATION_RGB, 0},
                                                      {GL_BLEND_EQUATION_ALPHA, 0},
                                                      {GL_BLEND_SRC_RGB, 0},
                                                      {GL_BLEND_DST_RGB, 0},
                                                      {GL_BLEND_SRC_ALPHA, 0},
                                                      {GL_BLEND_DST_ALPHA, 0},
                                                      {GL_UNPACK_ALIGNMENT, 0},
                                                      {GL_UNPACK_ROW_LENGTH, 0}}};
    // The six switches that Work::draw sets. Another one touched there needs a place here, too.
    std::array<std::pair<unsigned, bool>, 6> switches{{{GL_BLEND, false},
                                                       {GL_DEPTH_TEST, false},
                                                       {GL_CULL_FACE, false},
                                                       {GL_SCISSOR_TEST, false},
                                                       {GL_STENCIL_TEST, false},
                                                       {GL_FRAMEBUFFER_SRGB, false}}};
};
}

struct ScreenPainter::Work {
    // First index: 0 atlas, 1 own texture, 2 plain. The constructor fills it and draw picks from
    // it in this same order.
    Program programs[3][2];  // by kind of batch, without and with a mask
    unsigned arrays = 0, vertices = 0, indices = 0, atlas = 0;
    // How many pages the array texture can hold, and the atlas's generation at the last upload,
    // which tells whether the old pages are worth copying.
    int layers = 0, generation = -1;

    void resize(int count, int kept);
    void upload();
    void draw(const Painted& painted);
};

ScreenPainter::ScreenPainter() : work(std::make_unique<Work>()) {
    // Declared before any GL call, so that the caller's bindings return when the constructor ends.
    KeptState kept;
    Work& w = *work;
    for (int masked = 0; masked < 2; masked++) {
        w.programs[0][masked].make("", masked);
        w.programs[1][masked].make("#define OWN_TEXTURE\n", masked);
        w.programs[2][masked].make("#define PLAIN\n", masked);
    }
    glGenVertexArrays(1, &w.arrays);
    glGenBuffers(1, &w.vertices);
    glGenBuffers(1, &w.indices);
    glBindVertexArray(w.arrays);
    glBindBuffer(GL_ARRAY_BUFFER, w.vertices);
    // Bound while the vertex array is, which records it: later, binding the array is enough to
    // reach the indices.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, w.indices);
    auto attribute = [](unsigned number, int count, unsigned kind, bool normalized, size_t offset) {
        glEnableVertexAttribArray(number);
        // The pointer is an offset into the buffer bound to GL_ARRAY_BUFFER at this moment, and
        // the array remembers that buffer.
        glVertexAttribPointer(number, count, kind, normalized, sizeof(PaintedVertex), reinterpret_cast<void*>(offset));
    };
    attribute(0, 2, GL_FLOAT, false, offsetof(PaintedVertex, x));
    attribute(1, 2, GL_FLOAT, false, offsetof(PaintedVertex, u));
    // Normalized: bytes 0..255 arrive in the shader as 0..1.
    attribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(PaintedVertex, colour));
    // Two bytes from page on, unscaled: the shader takes the second as grey, so it must directly
    // follow page in PaintedVertex.
    attribute(3, 2, GL_UNSIGNED_BYTE, false, offsetof(PaintedVertex, page));
}

ScreenPainter::~ScreenPainter() {
    for (auto& row : work->programs)
        for (Program& program : row) glDeleteProgram(program.id);
    glDeleteVertexArrays(1, &work->arrays);
    glDeleteBuffers(1, &work->vertices);
    glDeleteBuffers(1, &work->indices);
    // The atlas is still 0 if nothing was ever uploaded; GL ignores that name.
    glDeleteTextures(1, &work->atlas);
}

// Another number of pages; those that stay keep what is on them.
void ScreenPainter::Work::resize(int count, int kept) {
    // Giving a texture new storage drops its contents, so a second one is made and the kept pages
    // are copied over on the card.
    unsigned larger = 0;
    glGenTextures(1, &larger);
    glBindTexture(GL_TEXTURE_2D_ARRAY, larger);
    // Without data the layers start undefined; only those below kept are filled here.
    glTexImage3D(GL_TEXTURE_2D_ARRAY, 0, GL_RGBA8, Atlas::kSide, Atlas::kSide, count, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 nullptr);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAX_LEVEL, 0);

    int before = 0;
    unsigned reader = 0;
    // Not among KeptState's values, so it is put back by hand below.
    glGetIntegerv(GL_READ_FRAMEBUFFER_BINDING, &before);
    glGenFramebuffers(1, &reader);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, reader);
    for (int page = 0; page < kept; page++) {
        // Each old page becomes the source that the next call reads into the same layer of the new
        // texture. The first time kept is 0, so the missing old texture is never attached.
        glFramebufferTextureLayer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, atlas, 0, page);
        glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, 0, page, 0, 0, Atlas::kSide, Atlas::kSide);
    }
    glBindFramebuffer(GL_READ_FRAMEBUFFER, unsigned(before));
    glDeleteFramebuffers(1, &reader);
    glDeleteTextures(1, &atlas);
    glFinish();  // what is still being drawn would keep the old ones beside these
    atlas = larger;
    layers = count;
}

void ScreenPainter::Work::upload() {
    Atlas& source = Atlas::shared();
    auto& pages = source.pages();
    // Others may have left different values. With a buffer bound for unpacking, the pixel pointers
    // below would be taken as offsets into it.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
    glBindBuffer(GL_PIXEL_UNPACK_BUFFER, 0);
    // The login needs few. Then it grows once and for all: a renderer without a card holds on to what is given back.
    constexpr int kFirst = 2;
    const int count = int(pages.size());
    // It never shrinks. One page at first gives 2 layers; a third page with room() at 7 gives
    // max(3, 8) = 8. Pages of another generation aren't copied, hence the 0.
    if (count > layers)
        resize(count <= kFirst ? kFirst : std::max(count, source.room() + 1),
               generation == source.generation() ? layers : 0);
    generation = source.generation();

    glBindTexture(GL_TEXTURE_2D_ARRAY, atlas);
    for (size_t i = 0; i < pages.size(); i++) {
        Atlas::Page& page = pages[i];
        // Rows from changedFrom up to, but without, changedTo. Rows 10 to 14 send four full rows,
        // starting at pixel 10 * kSide.
        if (page.changedFrom >= page.changedTo) continue;
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, page.changedFrom, int(i), Atlas::kSide,
                        page.changedTo - page.changedFrom, 1, GL_RGBA, GL_UNSIGNED_BYTE,
                        &page.pixels[size_t(page.changedFrom) * Atlas::kSide]);
        // An empty range, so that the page is skipped until something changes it again.
        page.changedFrom = Atlas::kSide;
        page.changedTo = 0;
    }
    // Patches bring their own tightly packed pixels, and come after the rows so that they win
    // where both cover a place.
    for (const Atlas::Patch& patch : source.patches)
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, patch.place.x, patch.place.y, patch.place.page, patch.place.width,
                        patch.place.height, 1, GL_RGBA, GL_UNSIGNED_BYTE, patch.pixels.data());
    // Only now: GL has copied the pixels when each call returns, so the atlas no longer has to
    // hold them for this upload.
    source.giveAway();
}

void ScreenPainter::Work::draw(const Painted& painted) {
    glBindVertexArray(arrays);
    glBindBuffer(GL_ARRAY_BUFFER, vertices);
    glBufferData(GL_ARRAY_BUFFER, long(painted.vertices.size() * sizeof(PaintedVertex)), painted.vertices.data(),
                 GL_STREAM_DRAW);
    // Goes to the index buffer of the vertex array bound above; with another array bound it would
    // overwrite that one's.
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, long(painted.indices.size() * sizeof(uint32_t)), painted.indices.data(),
                 GL_STREAM_DRAW);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);  // the library may have left another one bound when it made it
    glViewport(0, 0, int(painted.size.x), int(painted.size.y));
    glEnable(GL_BLEND);
    glEnable(GL_SCISSOR_TEST);
    glBlendEquation(GL_FUNC_ADD);
    // For premultiplied colours: the source is added as it is, and alpha only says how much of the
    // background is covered.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    for (unsigned off : {GL_DEPTH_TEST, GL_CULL_FACE, GL_STENCIL_TEST, GL_FRAMEBUFFER_SRGB}) glDisable(off);
    glPolygonMode(GL_FRONT_AND_BACK, GL_FILL);
    glColorMask(true, true, true, true);
    // A sampler object would override the filters set on the textures themselves.
    glBindSampler(0, 0);
    glBindTexture(GL_TEXTURE_2D_ARRAY, atlas);

    const Program* current = nullptr;
    for (const PaintedBatch& batch : painted.batches) {
        const Vec2 size = batch.clip.size();
        if (!batch.indexCount || size.x <= 0 || size.y <= 0) continue;
        const bool isMasked = batch.maskRadius > 0 || batch.paling > 0;
        // Plain wins over a texture, and the two truth values serve as 0 or 1.
        const Program& program = programs[batch.plain ? 2 : batch.texture != 0][isMasked];
        if (current != &program) {
            glUseProgram(program.id);
            // Set at each change of program, since every program has its own copy and the size may
            // differ from the last draw.
            glUniform2f(program.size, painted.size.x, painted.size.y);
            current = &program;
        }
        if (isMasked) {
            // With paling alone the clip box serves as the mask and must cut nothing. In a clip
            // 100 wide the outermost pixel's centre is 49.5 from the middle; with radius .5,
            // beyond is 0 and the cover is full.
            const Box2& mask = batch.maskRadius > 0 ? batch.mask : batch.clip;
            const Vec2 middle = mask.middle(), half = mask.size() * .5f;
            glUniform4f(program.mask, middle.x, middle.y, half.x, half.y);
            glUniform1f(program.radius, std::max(batch.maskRadius, .5f));
            glUniform4f(program.solid, batch.solid.low.x, batch.solid.low.y, batch.solid.high.x, batch.solid.high.y);
            // At least 1, as the shader divides by it. So even a batch with only a radius fades
            // out within a pixel of its solid box, which therefore has to contain all that should
            // be seen.
            glUniform1f(program.paling, std::max(batch.paling, 1.f));
        }
        if (batch.texture) {
            glBindTexture(GL_TEXTURE_2D, batch.texture);
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
                            GL_LINEAR);  // panels are drawn larger than they are shown
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
        }
        glScissor(int(batch.clip.low.x), int(batch.clip.low.y), int(size.x), int(size.y));
        // The offset is in bytes: firstIndex 6 starts at byte 24.
        glDrawElements(GL_TRIANGLES, int(batch.indexCount), GL_UNSIGNED_INT,
                       reinterpret_cast<void*>(batch.firstIndex * sizeof(uint32_t)));
    }
}

// With no batches it returns before the upload, so changed pages wait in the atlas for a later
// draw. The state is kept before upload, which already changes bindings and unpacking.
void ScreenPainter::draw(const Paint& paint) {
    if (paint.painted().batches.empty()) return;
    KeptState kept;
    if (!paint.isRepeated()) work->upload();
    work->draw(paint.painted());
}
