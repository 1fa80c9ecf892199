/*
 * Draws the world through Ogre in a GL context and a window that belong to somebody else. Callers
 * get vertex data onto the card with operation() or onceOnly(), put calls into a list with add(),
 * and render() then draws that list for one view and empties it. In between, Ogre asks Scene what
 * is visible and gets the whole list, and each DrawCall hands over its own `item`. Constants and
 * textures set through setEverywhere() and setTexture() stay in the materials until they are set
 * again. beginFrame() comes before a frame's first onceOnly(), since it frees those buffers for
 * new use.
 */
#include "engine/render/stage.h"

#include <dlfcn.h>

#define GL_GLEXT_PROTOTYPES
#include <GL/glcorearb.h>

#include <filesystem>

#include "engine/base/log.h"
#include "engine/core/clock.h"
#include "engine/render/shaders.h"

using Ogre::Matrix4;
using Ogre::Vector4;

// ---- DrawCall ------------------------------------------------------------------------------------------------------

void DrawCall::set(int index, float x, float y, float z, float w) {
    // The array grows as far as needed, and skipped vectors become zero: set(7, ...) on an empty
    // item leaves 32 floats, of which the first 28 are 0.
    if (item.size() < size_t(index + 1) * 4) item.resize((index + 1) * 4);
    float* to = &item[index * 4];
    to[0] = x;
    to[1] = y;
    to[2] = z;
    to[3] = w;
}
// The shaders get their light through constants, but the library wants a reference to some list,
// so one empty list serves all calls.
const Ogre::LightList& DrawCall::getLights() const {
    static const Ogre::LightList none;
    return none;
}
void DrawCall::_updateCustomGpuParameter(const Ogre::GpuProgramParameters::AutoConstantEntry& entry,
                                         Ogre::GpuProgramParameters* parameters) const {
    // entry.data is the array length that makeMaterials() found in the shader. The shorter of both
    // counts: a figure with two joints sends 11 vectors, and a fragment shader with trait[1] takes
    // 4 floats. What lies beyond keeps the values of an earlier draw, so a call must set every
    // vector that its shader reads.
    parameters->_writeRawConstants(entry.physicalIndex, item.data(), std::min(item.size(), entry.data * 4));
}
bool DrawCall::preRender(Ogre::SceneManager*, Ogre::RenderSystem* card) {
    // With a number in `once`, a pixel is painted only if it doesn't bear that number yet, and
    // bears it afterwards. So overlapping parts of a see-through shape don't add up, and several
    // calls with the same number count as one shape. 0 means no such rule.
    if (!once) return true;
    Ogre::StencilState state;
    state.enabled = true;
    state.compareOp = Ogre::CMPF_NOT_EQUAL;
    state.referenceValue = unsigned(once);
    state.depthStencilPassOp = Ogre::SOP_REPLACE;
    card->setStencilState(state);
    return true;
}
void DrawCall::postRender(Ogre::SceneManager*, Ogre::RenderSystem* card) {
    // The state belongs to the card, not to the call: left on, it would hold back the draws that
    // follow.
    if (once) card->setStencilState({});
}

unsigned DrawTarget::id() const {
    unsigned id = 0;
    // The GL name of the texture, which copy() needs for its own GL calls.
    texture->getCustomAttribute("GLID", &id);
    return id;
}

// ---- The scene: only hands over what is to be drawn ---------------------------------------------------------------

class Stage::Scene final : public Ogre::SceneManager {
public:
    explicit Scene(Stage& stage) : Ogre::SceneManager("world"), stage(stage) {}
    const Ogre::String& getTypeName() const override {
        static const Ogre::String name = "world";
        return name;
    }
    // Replaces the library's search through its scene nodes. Nothing is culled here: whatever was
    // added is drawn.
    void _findVisibleObjects(Ogre::Camera*, Ogre::VisibleObjectsBoundsInfo*, bool) override {
        const auto group = Ogre::RENDER_QUEUE_MAIN;
        getRenderQueue()->getQueueGroup(group)->clear();  // only scenes that a factory made are cleared by themselves
        // `draws` is kept from view to view and may be longer than what is in use, so `drawn` sets
        // the end. The queue takes unsigned priorities: 1000 is added so that negative ones work
        // too, and -3 becomes 997.
        for (size_t i = 0; i < stage.drawn; i++)
            getRenderQueue()->addRenderable(&stage.draws[i], group, Ogre::ushort(stage.draws[i].priority + 1000));
    }

private:
    Stage& stage;
};

namespace {
// The log writes no file and prints nothing itself; warnings and errors go on to the game's log
// from here.
struct Listener final : Ogre::LogListener {
    void messageLogged(const Ogre::String& message, Ogre::LogMessageLevel level, bool, const Ogre::String&,
                       bool&) override {
        if (level >= Ogre::LML_WARNING) logWarning("drawing: " + message);
    }
};

// The drawing plugin lies in a folder beside the library itself.
std::string pluginFolder() {
    Dl_info info{};
    // Asks the loader which file an address inside the library came from. If it can't tell,
    // dli_fname stays null and the usual path is taken.
    dladdr(reinterpret_cast<void*>(&Ogre::Root::getSingletonPtr), &info);
    std::filesystem::path library = info.dli_fname ? info.dli_fname : "/usr/lib/x86_64-linux-gnu/libOgreMain.so";
    return (library.parent_path() / "OGRE").string() + "/";
}
}

// The order matters: the log manager must exist before Root, which would otherwise make one with a
// file of its own; the plugin must be loaded before there is a renderer to choose; and materials
// need the window, since their programs are compiled in its context.
Stage::Stage(Vec2 size) : windowSize(size) {
    logs = new Ogre::LogManager();
    listener = std::make_unique<Listener>();
    logs->createLog("", true, false, true)->addListener(listener.get());
    root = std::make_unique<Ogre::Root>("", "", "");
    root->loadPlugin(pluginFolder() + "RenderSystem_GL3Plus");
    root->setRenderSystem(root->getAvailableRenderers().front());
    root->initialise(false);
    // The library shall use the context that is current now, and leave its control and the
    // swapping of pictures to the owner.
    Ogre::NameValuePairList options{{"currentGLContext", "True"}, {"externalGLControl", "True"}};
    window = root->createRenderWindow("window", int(size.x), int(size.y), false, &options);
    // Only render() draws into the window, never the library by itself.
    window->setAutoUpdated(false);
    scene = new Scene(*this);
    camera = scene->createCamera("camera");
    scene->getRootSceneNode()->attachObject(camera);
    makeMaterials();

    screenCard = makeBuffers(3, 3, false, false);
    Vertex corners[3]{};
    corners[0].at = {-1, -1, 0};
    // Reaching to 3 on both axes, one triangle covers the whole square from -1 to 1: its long side
    // passes just through the corner (1, 1).
    corners[1].at = {3, -1, 0};
    corners[2].at = {-1, 3, 0};
    const uint16_t order[3] = {0, 1, 2};
    screenCard.vertices->vertexBufferBinding->getBuffer(0)->writeData(0, sizeof corners, corners);
    screenCard.corners->indexBuffer->writeData(0, sizeof order, order);
    // A copy, but its pointers lead into screenCard, which must live as long as it is used.
    screen = screenCard.operation;
}

// Everything that holds buffers, textures or programs goes while Root still lives, and the scene
// before Root too. The logs go last, for Root still writes to them as it shuts down. The GL
// context must still be current.
Stage::~Stage() {
    if (copiers[0]) glDeleteFramebuffers(2, copiers);
    draws.clear();
    cards.clear();
    changing.clear();
    screenCard = {};
    materials.clear();
    delete scene;
    root.reset();
    delete logs;
}

// ---- Materials ----------------------------------------------------------------------------------------------------

void Stage::makeMaterials() {
    auto program = [](const char* source, Ogre::GpuProgramType type) {
        // Names must be unique in the library's manager, so the count goes on over all calls.
        static int count = 0;
        std::string name = "program" + std::to_string(count++);
        auto made =
            Ogre::HighLevelGpuProgramManager::getSingleton().createProgram(name, Ogre::RGN_DEFAULT, "glsl", type);
        made->setSource(source);
        return name;
    };
    auto vertex = [&](const char* source) { return program(source, Ogre::GPT_VERTEX_PROGRAM); };
    auto fragment = [&](const char* source) { return program(source, Ogre::GPT_FRAGMENT_PROGRAM); };
    const std::string world = vertex(kWorldVertex), toy = fragment(kToyFragment), flat = fragment(kFlatFragment);
    const std::string shadow = vertex(kShadowVertex), nothing = fragment(kShadowFragment),
                      whole = vertex(kScreenVertex);

    auto prepare = [](Ogre::Pass* pass, const std::string& vertex, const std::string& fragment) {
        pass->setVertexProgram(vertex);
        pass->setFragmentProgram(fragment);
        for (auto& parameters : {pass->getVertexProgramParameters(), pass->getFragmentProgramParameters()}) {
            // One list of constants is offered to all programs, and each has only some of them.
            // Without this a missing name would throw.
            parameters->setIgnoreMissingParams(true);
            parameters->setNamedAutoConstant("viewProj", Ogre::GpuProgramParameters::ACT_VIEWPROJ_MATRIX);
            parameters->setNamedAutoConstant("flip", Ogre::GpuProgramParameters::ACT_RENDER_TARGET_FLIPPING);
            // The length of the array goes along as the custom number and comes back as entry.data
            // in DrawCall::_updateCustomGpuParameter.
            for (const char* name : {"item", "trait"})
                if (auto* found = parameters->_findNamedConstantDefinition(name))
                    parameters->setNamedAutoConstant(name, Ogre::GpuProgramParameters::ACT_CUSTOM, found->arraySize);
            // No shader here has more than one texture, so unit 0 serves them all.
            for (const char* sampler : {"shadows", "marks", "picture"}) parameters->setNamedConstant(sampler, 0);
        }
        // Triangles run clockwise seen from outside.
        pass->setCullingMode(Ogre::CULL_ANTICLOCKWISE);
    };
    auto make = [&](const std::string& vertex, const std::string& fragment) {
        auto made = Ogre::MaterialManager::getSingleton().create("material" + std::to_string(materials.size()),
                                                                 Ogre::RGN_DEFAULT);
        prepare(made->getTechnique(0)->getPass(0), vertex, fragment);
        materials.push_back(made);
        return made->getTechnique(0)->getPass(0);
    };
    // See-through things first leave their depth, so that their own inner parts don't shine through.
    auto makeClear = [&](const std::string& vertex, const std::string& fragment) {
        Ogre::Pass* depth = make(shadow, nothing);
        // The first pass decides how the library sorts a material. Blending and forced sorting put
        // it among the see-through things, drawn from far to near, although this pass writes depth
        // and no colour.
        depth->setColourWriteEnabled(false);
        depth->setSceneBlending(Ogre::SBT_TRANSPARENT_ALPHA);
        depth->setDepthWriteEnabled(true);
        depth->setTransparentSortingForced(true);
        Ogre::Pass* pass = depth->getParent()->createPass();
        prepare(pass, vertex, fragment);
        // Where it covers a clear canvas, that is as full as it is: else what lies behind the panel would shine
        // through.
        pass->setSeparateSceneBlending(Ogre::SBF_SOURCE_ALPHA, Ogre::SBF_ONE_MINUS_SOURCE_ALPHA, Ogre::SBF_ONE,
                                       Ogre::SBF_ONE_MINUS_SOURCE_ALPHA);
        // The depth is there from the first pass. The usual test lets equal depth through, so just
        // the nearest surface gets its colour.
        pass->setDepthWriteEnabled(false);
        return pass;
    };
    auto withTexture = [](Ogre::Pass* pass) {
        auto* unit = pass->createTextureUnitState();
        unit->setTextureAddressingMode(Ogre::TextureUnitState::TAM_CLAMP);
        // No filter between smaller copies, as the textures made here have none.
        unit->setTextureFiltering(Ogre::FO_LINEAR, Ogre::FO_LINEAR, Ogre::FO_NONE);
        return unit;
    };
    auto withShadows = [&](Ogre::Pass* pass) {
        auto* unit = withTexture(pass);
        // A sampler2DShadow gives a comparison, not a depth: 1 where the point is no farther from
        // the light than what the map holds, and values between where the linear filter mixes
        // neighbours.
        unit->setTextureCompareEnabled(true);
        unit->setTextureCompareFunction(Ogre::CMPF_LESS_EQUAL);
    };

    // Each call adds one material at the end of the list, and the names beside them tell whose
    // place it is. Moving or inserting a line shifts all that follow.
    withShadows(make(world, toy));                       // Toy
    withShadows(makeClear(world, toy));                  // ClearToy
    withShadows(make(world, fragment(kTilesFragment)));  // Tiles
    const std::string plain = vertex(kPlainVertex), light = fragment(kPlainFragment);
    make(plain, light);                                              // PlainToy
    makeClear(plain, light);                                         // PlainClearToy
    make(vertex(kPlainTilesVertex), fragment(kPlainTilesFragment));  // PlainTiles
    make(world, flat);                                               // Flat
    makeClear(world, flat);                                          // ClearFlat
    Ogre::Pass* behind = make(shadow, fragment(kBehindFragment));    // Behind
    Ogre::Pass* edge = make(vertex(kEdgeVertex), fragment(kEdgeFragment));
    for (Ogre::Pass* pass : {behind, edge}) {
        // The reverse of the usual test: they show just where something nearer has been drawn, so
        // that must be in the depth buffer before them.
        pass->setDepthFunction(Ogre::CMPF_GREATER);
        pass->setDepthWriteEnabled(false);
        // Alpha is blended with factor one. On a clear canvas an alpha of .55 stays .55, and on a
        // full one it gives .55 + .45 = 1; weighed by itself it would drop to about .3 and .75.
        pass->setSeparateSceneBlending(Ogre::SBF_SOURCE_ALPHA, Ogre::SBF_ONE_MINUS_SOURCE_ALPHA, Ogre::SBF_ONE,
                                       Ogre::SBF_ONE_MINUS_SOURCE_ALPHA);
    }
    // The far sides cast the shadow: so nothing shades itself.
    make(shadow, nothing)->setCullingMode(Ogre::CULL_CLOCKWISE);
    for (const char* source : {kMarkFragment, kHiddenMarkFragment}) {
        Ogre::Pass* marks = make(vertex(kMarkVertex), fragment(source));
        if (source == kHiddenMarkFragment) marks->setDepthFunction(Ogre::CMPF_GREATER);
        // The colours come multiplied by their alpha already, so they are added as they are.
        marks->setSceneBlending(Ogre::SBF_ONE, Ogre::SBF_ONE_MINUS_SOURCE_ALPHA);
        marks->setDepthWriteEnabled(false);
        marks->setCullingMode(Ogre::CULL_NONE);
        withTexture(marks);
    }
    for (const char* source : {kSkyFragment, kBlurFragment, kLensFragment}) {
        Ogre::Pass* pass = make(whole, fragment(source));
        pass->setCullingMode(Ogre::CULL_NONE);
        pass->setDepthWriteEnabled(false);
        // The sky has no texture and keeps the depth test, which lets it fill just what is left
        // free. Blur and lens go over everything.
        if (source == kSkyFragment) continue;
        pass->setDepthCheckEnabled(false);
        withTexture(pass);
    }
    // Loaded now, so that the first frame that uses a material doesn't have to wait for it.
    for (auto& material : materials) material->load();
}

template <class F>
static void everyPass(std::vector<Ogre::MaterialPtr>& materials, F&& visit) {
    for (auto& material : materials)
        for (Ogre::Pass* pass : material->getTechnique(0)->getPasses()) visit(pass);
}
// Goes to both programs of each pass; those without such a constant ignore it, thanks to
// setIgnoreMissingParams().
void Stage::setEverywhere(const char* constant, const Vector4& value) {
    everyPass(materials, [&](Ogre::Pass* pass) {
        pass->getVertexProgramParameters()->setNamedConstant(constant, value);
        pass->getFragmentProgramParameters()->setNamedConstant(constant, value);
    });
}
// Just the vertex programs have matrices.
void Stage::setEverywhere(const char* constant, const Matrix4& value) {
    everyPass(materials,
              [&](Ogre::Pass* pass) { pass->getVertexProgramParameters()->setNamedConstant(constant, value); });
}
// Passes without a texture unit, such as the depth pass of see-through things, are simply passed
// over.
void Stage::setTexture(Paintwork which, const Ogre::TexturePtr& texture) {
    for (Ogre::Pass* pass : material(which)->getTechnique(0)->getPasses())
        for (auto* unit : pass->getTextureUnitStates()) unit->setTexture(texture);
}

// ---- Meshes -------------------------------------------------------------------------------------------------------

Stage::OnCard Stage::makeBuffers(size_t vertices, size_t corners, bool wide, bool changing) {
    auto& buffers = Ogre::HardwareBufferManager::getSingleton();
    // Changing buffers are written anew as a whole, so the driver may hand out fresh memory
    // instead of waiting until the card has read the old.
    auto usage = changing ? Ogre::HardwareBuffer::HBU_DYNAMIC_WRITE_ONLY_DISCARDABLE
                          : Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY;
    OnCard made;
    made.vertices = std::make_unique<Ogre::VertexData>();
    made.corners = std::make_unique<Ogre::IndexData>();
    auto* parts = made.vertices->vertexDeclaration;
    // Each meaning is tied to a name in the shaders: vertex, normal, colour, uv0. The layout must
    // match Vertex byte for byte. The fourth byte of the normal carries the joint number.
    parts->addElement(0, offsetof(Vertex, at), Ogre::VET_FLOAT3, Ogre::VES_POSITION);
    parts->addElement(0, offsetof(Vertex, normal), Ogre::VET_UBYTE4_NORM, Ogre::VES_NORMAL);
    parts->addElement(0, offsetof(Vertex, colour), Ogre::VET_UBYTE4_NORM, Ogre::VES_DIFFUSE);
    parts->addElement(0, offsetof(Vertex, u), Ogre::VET_SHORT2_NORM, Ogre::VES_TEXTURE_COORDINATES);
    made.vertices->vertexBufferBinding->setBinding(0, buffers.createVertexBuffer(sizeof(Vertex), vertices, usage));
    made.vertices->vertexCount = vertices;
    made.corners->indexBuffer = buffers.createIndexBuffer(
        wide ? Ogre::HardwareIndexBuffer::IT_32BIT : Ogre::HardwareIndexBuffer::IT_16BIT, corners, usage);
    made.corners->indexCount = corners;
    // Bare pointers to data that the OnCard owns on the heap. They stay right when the OnCard is
    // moved, but not when it is replaced or erased.
    made.operation.vertexData = made.vertices.get();
    made.operation.indexData = made.corners.get();
    made.operation.operationType = Ogre::RenderOperation::OT_TRIANGLE_LIST;
    made.operation.useIndexes = true;
    return made;
}

const Ogre::RenderOperation& Stage::operation(const MeshRef& mesh) {
    OnCard& card = cards[mesh.get()];
    // The address alone isn't enough: a new mesh may lie where a dead one was. A fresh entry has
    // no mesh either, so both cases lead to an upload. A mesh whose corners are altered later
    // under the same pointer isn't sent again.
    if (card.mesh.lock() != mesh) {
        card = makeBuffers(mesh->vertices.size(), mesh->corners.size(), false, false);
        card.mesh = mesh;
        card.vertices->vertexBufferBinding->getBuffer(0)->writeData(0, mesh->vertices.size() * sizeof(Vertex),
                                                                    mesh->vertices.data());
        // Two bytes for each corner, as the buffer was made narrow: a mesh can address no more
        // than 65536 vertices.
        card.corners->indexBuffer->writeData(0, mesh->corners.size() * 2, mesh->corners.data());
    }
    // Tells beginFrame() that this one is still wanted.
    card.drawn = Clock::real();
    return card.operation;
}

Ogre::RenderOperation Stage::onceOnly(const std::vector<Vertex>& vertices, const std::vector<uint32_t>& corners) {
    // Each call within a frame takes a buffer of its own. Drawing comes only with render(), so a
    // shared one would be overwritten before it was drawn.
    if (changingUsed == changing.size()) changing.emplace_back();
    Changing& c = changing[changingUsed++];
    if (c.vertexRoom < vertices.size() || c.cornerRoom < corners.size()) {
        // Half as much again is reserved, so that slowly growing data doesn't need new buffers
        // each frame: 2000 vertices make room for 3000.
        c.vertexRoom = std::max<size_t>(1024, vertices.size() * 3 / 2),
        c.cornerRoom = std::max<size_t>(1536, corners.size() * 3 / 2);
        c.card = makeBuffers(c.vertexRoom, c.cornerRoom, true, true);
    }
    c.card.vertices->vertexBufferBinding->getBuffer(0)->writeData(0, vertices.size() * sizeof(Vertex), vertices.data(),
                                                                  true);
    c.card.corners->indexBuffer->writeData(0, corners.size() * 4, corners.data(), true);
    // The count is what was written now, not the room: behind it lie remains of earlier frames.
    c.card.vertices->vertexCount = vertices.size();
    c.card.corners->indexCount = corners.size();
    return c.card.operation;
}

// ---- Drawing ------------------------------------------------------------------------------------------------------

DrawTarget Stage::drawTarget(int width, int height, Ogre::PixelFormat format) {
    static int count = 0;
    DrawTarget made{{}, width, height};
    made.texture = Ogre::TextureManager::getSingleton().createManual("canvas" + std::to_string(count++),
                                                                     Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D, width,
                                                                     height, 0, format, Ogre::TU_RENDERTARGET);
    made.target()->setAutoUpdated(false);
    return made;
}
void Stage::drop(DrawTarget& canvas) {
    // The library's manager holds the texture too, so letting go of our pointer wouldn't free it.
    // An empty canvas may be dropped as well.
    if (canvas.texture) Ogre::TextureManager::getSingleton().remove(canvas.texture);
    canvas = {};
}
// The library keeps one for each size ever used. Those in use are made again when next needed.
void Stage::dropDepths() { Ogre::Root::getSingleton().getRenderSystem()->_cleanupDepthBuffers(false); }

void Stage::copy(const DrawTarget& from, int width, int height, const DrawTarget& to) {
    int readBefore = 0, writtenBefore = 0;
    // The library remembers what it has bound and isn't told of these calls, so all that is
    // changed here is put back at the end.
    glGetIntegerv(GL_READ_FRAMEBUFFER_BINDING, &readBefore);
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &writtenBefore);
    const bool wasCut = glIsEnabled(GL_SCISSOR_TEST);
    // A blit is cut by the scissor like any drawing.
    glDisable(GL_SCISSOR_TEST);
    if (!copiers[0]) glGenFramebuffers(2, copiers);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, copiers[0]);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, copiers[1]);
    auto attach = [](unsigned read, unsigned written) {
        glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, read, 0);
        glFramebufferTexture2D(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, written, 0);
    };
    attach(from.id(), to.id());
    // Takes a piece of the given size from the texture's first row and column and stretches it
    // over all of the other: 800 x 600 into 400 x 300 halves it.
    glBlitFramebuffer(0, 0, width, height, 0, 0, to.width, to.height, GL_COLOR_BUFFER_BIT, GL_LINEAR);
    attach(0, 0);  // else canvases that are dropped later would stay for their sake
    glBindFramebuffer(GL_READ_FRAMEBUFFER, unsigned(readBefore));
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, unsigned(writtenBefore));
    if (wasCut) glEnable(GL_SCISSOR_TEST);
}

Ogre::TexturePtr Stage::texture(int width, int height, const std::vector<uint8_t>& pixels) {
    static int count = 0;
    auto made =
        Ogre::TextureManager::getSingleton().createManual("texture" + std::to_string(count++), Ogre::RGN_DEFAULT,
                                                          Ogre::TEX_TYPE_2D, width, height, 0, Ogre::PF_BYTE_RGBA);
    // The pixels must be width * height * 4 bytes, row after row without gaps. The cast is there
    // because PixelBox takes no const pointer; the blit only reads.
    made->getBuffer()->blitFromMemory(
        Ogre::PixelBox(width, height, 1, Ogre::PF_BYTE_RGBA, const_cast<uint8_t*>(pixels.data())));
    return made;
}

DrawCall& Stage::add(Paintwork which, const Ogre::RenderOperation& operation) {
    // Old calls are used again, and clearing `item` keeps its memory, so a steady scene needs no
    // new memory here. Every field must therefore be reset, or it would come from an earlier view.
    // The caller fills in the rest before render().
    if (drawn == draws.size()) draws.emplace_back();
    DrawCall& draw = draws[drawn++];
    draw.material = &material(which);
    draw.operation = operation;
    draw.item.clear();
    draw.priority = 0;
    draw.distance = 0;
    draw.once = 0;
    return draw;
}

void Stage::render(const View& view) {
    Ogre::RenderTarget* target = view.target ? view.target : window;
    // A target gets its viewport the first time and keeps it; everything else about it is set anew
    // for each view.
    if (!target->getNumViewports()) {
        Ogre::Viewport* made = target->addViewport(camera);
        made->setOverlaysEnabled(false);
        made->setShadowsEnabled(false);
        made->setSkiesEnabled(false);
    }
    Ogre::Viewport* port = target->getViewport(0);
    // The library can't resize a window that isn't its own: places are told as shares of the size that it began with.
    Vec2 began{float(target->getWidth()), float(target->getHeight())}, now = view.target ? began : windowSize;
    auto share = [](float pixels, float of) {
        // A quarter of a pixel away from zero protects against rounding: 100 of 300 might come
        // back as 99.99 and be cut to 99, while 100.25 is cut to 100.
        return (pixels + std::copysign(.25f, pixels)) / of;
    };  // it cuts them off
    Vec2 low = view.part.low * now, high = view.part.high * now;
    // The part counts from below, the library from the top. If the window began 600 high and is
    // 500 now, the top lies at 600 - 500 = 100, and the picture stays at the lower edge.
    port->setDimensions(share(low.x, began.x), share(began.y - high.y, began.y), share(high.x - low.x, began.x),
                        share(high.y - low.y, began.y));
    port->setClearEveryFrame(view.clear != 0, view.clear);
    port->setBackgroundColour(
        Ogre::ColourValue(view.background.r, view.background.g, view.background.b, view.background.a));

    // The game's world is left-handed: the only turn into the drawing library's is the last row, which looks backward.
    const Matrix& c = view.camera;
    // The inverse of the camera's place, which holds as long as its axes have length 1 and stand
    // at right angles. Seen from (0, 0, -10) along +z, the origin gets z = -10, which is ahead in
    // the library's sense.
    Ogre::Affine3 look(c.x.x, c.x.y, c.x.z, -dot(c.x, c.at), c.y.x, c.y.y, c.y.z, -dot(c.y, c.at), -c.z.x, -c.z.y,
                       -c.z.z, dot(c.z, c.at));
    camera->setCustomViewMatrix(true, look);
    camera->setCustomProjectionMatrix(true, view.projection);
    target->_beginUpdate();
    // This leads to Scene::_findVisibleObjects() and through it to all calls added so far.
    target->_updateViewport(port, false);
    target->_endUpdate();
    if (view.target) goToWindow();  // others draw there next
    // The list is used up: a second view, such as that for the shadows, needs its own calls to
    // add().
    drawn = 0;
}

void Stage::goToWindow() { Ogre::Root::getSingleton().getRenderSystem()->_setRenderTarget(window); }

void Stage::beginFrame() {
    // From here on the buffers of the last frame are written over, so what onceOnly() returned
    // then must no longer be drawn.
    changingUsed = 0;
    // Looking through all cards now and then is enough. Those whose mesh is gone leave, and so do
    // those not drawn for a while, which operation() uploads again if they return.
    if (++frame % 128 == 0)
        std::erase_if(cards, [now = Clock::real()](auto& card) {
            constexpr double kWhile = 30;  // who comes back so soon is still there
            return card.second.mesh.expired() || now - card.second.drawn > kWhile;
        });
}
