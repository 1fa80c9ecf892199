#pragma once
// OGRE in the game's window: meshes on the graphics card, materials, targets, and one call that draws a list of things.
// For files of this folder only.
#include <Ogre.h>

#include <deque>
#include <map>

#include "engine/world/picture.h"

enum class Paintwork {
    Toy,
    ClearToy,
    Tiles,
    PlainToy,
    PlainClearToy,
    PlainTiles,
    Flat,
    ClearFlat,
    Behind,  // the shape of what stands behind something,
    Edge,    // and a line around it
    Shadow,
    Marks,
    HiddenMarks,  // where something stands before them
    Sky,
    Blur,
    Lens,
    Count
};

// One thing to draw, once.
class DrawCall final : public Ogre::Renderable {
public:
    Ogre::RenderOperation operation;
    const Ogre::MaterialPtr* material = nullptr;
    std::vector<float> item;  // see shaders.h
    int priority = 0;         // lower ones first
    float distance = 0;       // see-through things of equal priority: the farthest first
    int once = 0;             // above 0: only where nothing else of this number has been drawn

    void set(int index, Colour c) { set(index, c.r, c.g, c.b, c.a); }
    void set(int index, float x, float y, float z, float w);

    const Ogre::MaterialPtr& getMaterial() const override { return *material; }
    void getRenderOperation(Ogre::RenderOperation& to) override { to = operation; }
    void getWorldTransforms(Ogre::Matrix4* to) const override { *to = Ogre::Matrix4::IDENTITY; }
    Ogre::Real getSquaredViewDepth(const Ogre::Camera*) const override { return distance * distance; }
    const Ogre::LightList& getLights() const override;
    bool preRender(Ogre::SceneManager*, Ogre::RenderSystem* card) override;
    void postRender(Ogre::SceneManager*, Ogre::RenderSystem* card) override;
    void _updateCustomGpuParameter(const Ogre::GpuProgramParameters::AutoConstantEntry& entry,
                                   Ogre::GpuProgramParameters* parameters) const override;
};

// A texture to draw into.
struct DrawTarget {
    Ogre::TexturePtr texture;
    int width = 0, height = 0;
    Ogre::RenderTarget* target() const { return texture->getBuffer()->getRenderTarget(); }
    unsigned id() const;
};

class Stage {
public:
    explicit Stage(Vec2 windowSize);
    ~Stage();
    Vec2 windowSize;  // in pixels

    // ---- What is drawn with
    Ogre::MaterialPtr& material(Paintwork which) { return materials[int(which)]; }
    void setEverywhere(const char* constant, const Ogre::Vector4& value);  // in all materials that know it
    void setEverywhere(const char* constant, const Ogre::Matrix4& value);
    void setTexture(Paintwork which, const Ogre::TexturePtr& texture);
    const Ogre::RenderOperation& operation(const MeshRef& mesh);  // kept on the card while the mesh is drawn
    const Ogre::RenderOperation& wholeScreen() const { return screen; }
    // Meshes that change each frame, one after another; they last for this frame.
    Ogre::RenderOperation onceOnly(const std::vector<Vertex>& vertices, const std::vector<uint32_t>& corners);
    DrawTarget drawTarget(int width, int height, Ogre::PixelFormat format = Ogre::PF_BYTE_RGBA);
    void drop(DrawTarget& canvas);
    void dropDepths();  // the depths that belonged to dropped canvases
    // The upper left corner of one canvas, on all of another: each pixel is the mean of those that it covers.
    void copy(const DrawTarget& from, int width, int height, const DrawTarget& to);
    Ogre::TexturePtr texture(int width, int height, const std::vector<uint8_t>& pixels);  // premultiplied, from the top

    // ---- Drawing
    DrawCall& add(Paintwork material, const Ogre::RenderOperation& operation);  // to the list of the next render()
    DrawCall& last() { return draws[drawn - 1]; }
    struct View {
        Ogre::RenderTarget* target = nullptr;  // none: the window
        Box2 part{{0, 0}, {1, 1}};
        Matrix camera;
        Ogre::Matrix4 projection = Ogre::Matrix4::IDENTITY;
        unsigned clear = Ogre::FBT_COLOUR | Ogre::FBT_DEPTH | Ogre::FBT_STENCIL;
        Colour background{0, 0, 0, 0};
    };
    void render(const View& view);  // and empties the list
    void beginFrame();
    void goToWindow();  // what is drawn next is drawn there

private:
    class Scene;
    struct OnCard {
        std::weak_ptr<const Mesh> mesh;
        std::unique_ptr<Ogre::VertexData> vertices;
        std::unique_ptr<Ogre::IndexData> corners;
        Ogre::RenderOperation operation;
        double drawn = 0;  // when it was last
    };
    struct Changing {
        OnCard card;
        size_t vertexRoom = 0, cornerRoom = 0;
    };
    void makeMaterials();
    OnCard makeBuffers(size_t vertices, size_t corners, bool wide, bool changing);

    Ogre::LogManager* logs;
    std::unique_ptr<Ogre::LogListener> listener;
    std::unique_ptr<Ogre::Root> root;
    Ogre::RenderWindow* window = nullptr;
    Scene* scene = nullptr;
    Ogre::Camera* camera = nullptr;
    std::vector<Ogre::MaterialPtr> materials;
    std::unordered_map<const Mesh*, OnCard> cards;
    std::vector<Changing> changing;
    size_t changingUsed = 0;
    OnCard screenCard;
    Ogre::RenderOperation screen;
    std::deque<DrawCall> draws;
    size_t drawn = 0;
    long frame = 0;
    unsigned copiers[2] = {};  // what copy() reads from and writes to
};
