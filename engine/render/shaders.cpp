/*
 * Holds the GLSL programs as plain strings, ready to be compiled elsewhere. The vertex programs
 * for meshes place each corner by three rows of `item`, picked by the joint number in the normal's
 * fourth byte, and tint it from the head of the same array. The lit fragment programs share the
 * shadow and haze functions in LIGHT, while the plain ones get colours that are lit at the
 * corners. Passes over a whole picture share one vertex program. Outputs and inputs meet by name,
 * and the reckoning of places is written out in each program, so a change in one must be carried
 * to the others.
 */
#include "engine/render/shaders.h"

// The arguments become one string as they stand: commas are welcome, but line breaks turn into
// spaces. The first line needs a real line break after it and is therefore a string of its own,
// and no other directive can be written inside.
#define SHADER(...) "#version 330 core\n" #__VA_ARGS__

// 101 vectors are 5 for the head and 3 for each of 32 joints. A joint number above 31 would read
// past the end.
const char* const kWorldVertex =
    SHADER(in vec3 vertex; in vec4 normal; in vec4 colour; uniform mat4 viewProj; uniform mat4 toShadow;
           uniform vec4 item[101]; out vec3 place; out vec3 side; out vec4 own; out vec3 shade; void main() {
               // The joint number comes as a byte scaled to 0..1, so it is scaled back and
               // rounded. Joint 2 has the rows 11, 12 and 13.
               int row = 5 + 3 * int(normal.w * 255. + .5);
               vec4 p = vec4(vertex, 1.);
               place = vec3(dot(item[row], p), dot(item[row + 1], p), dot(item[row + 2], p));
               // Bytes can't be negative: 0..1 is spread to -1..1 again.
               vec3 n = normal.xyz * 2. - 1.;
               // The same rows without their shift turn the normal. That is right for turning and
               // even scaling, whose length is taken out here; a joint stretched unevenly would
               // get slanted normals.
               side = normalize(vec3(dot(item[row].xyz, n), dot(item[row + 1].xyz, n), dot(item[row + 2].xyz, n)));
               vec3 c = colour.rgb * item[0].rgb;
               c = mix(c, vec3(dot(c, vec3(.3, .59, .11))), item[2].x);
               // Snow settles on what looks up. With item[2].w = 0 there is none even at side.y =
               // 1; with .5 it begins at side.y = .3 and is full from about .63; with 1 it covers
               // upright walls too.
               c = mix(c, vec3(.95, .97, 1.), clamp((side.y - 1. + item[2].w * 1.4) * 3., 0., 1.));
               // The alpha of a corner is its glow, not its opacity. Where it is 1 the cover in
               // item[1] has no effect, so lamps and the like keep their colour under it.
               own = vec4(mix(c, item[1].rgb, item[1].a * (1. - colour.a)), max(colour.a, item[2].y));
               // Nobody divides by w later, so toShadow must be without perspective and lead
               // straight into the 0..1 of the shadow map.
               shade = (toShadow * vec4(place, 1.)).xyz;
               gl_Position = viewProj * vec4(place, 1.);
           });

// Light from the sky and the ground, one sun with soft shadows, a bright rim.
#define LIGHT(traits)                                                                                                 \
    "#version 330 core\n"                                                                                             \
    "in vec3 place; in vec3 side; in vec4 own; in vec3 shade; out vec4 result;\n"                                     \
    "uniform vec4 sunWay, sun, above, below, eye, haze, soft; uniform vec4 trait[" #traits                            \
    "];\n"                                                                                                            \
    "uniform sampler2DShadow shadows;\n"                                                                              \
    "float lit() {\n"                                                                                                 \
    "    vec2 far = abs(shade.xy - .5);\n"                                                                            \
    "    if (max(far.x, far.y) > .49) return 1.;\n"                                                                   \
    "    vec2 a = soft.xy, b = vec2(-soft.y, soft.x);\n"                                                              \
    "    float open = textureLod(shadows, shade + vec3(a, 0.), 0.) + textureLod(shadows, shade - vec3(a, 0.), 0.)\n"  \
    "               + textureLod(shadows, shade + vec3(b, 0.), 0.) + textureLod(shadows, shade - vec3(b, 0.), 0.);\n" \
    "    return 1. - sun.a * (1. - open * .25);\n"                                                                    \
    "}\n"                                                                                                             \
    "vec4 seen(vec3 c) {\n"                                                                                           \
    "    if (haze.a > 0.) c = mix(c, haze.rgb, clamp(distance(place, eye.xyz) * haze.a, 0., 1.));\n"                  \
    "    return vec4(c, trait[0].a);\n"                                                                               \
    "}\n"

const char* const kToyFragment = LIGHT(1) R"(
void main() {
    vec3 n = normalize(side), look = normalize(eye.xyz - place);
    float up = n.y * .5 + .5, facing = dot(n, -sunWay.xyz);
    float open = facing > 0. ? lit() : 1.;
    vec3 light = mix(below.rgb, above.rgb, up) + sun.rgb * max(facing, 0.) * open;
    float rim = 1. - max(dot(n, look), 0.);
    float shine = max(dot(n, normalize(look - sunWay.xyz)), 0.);
    shine *= shine;
    shine *= shine;
    shine *= shine;
    shine *= shine;
    vec3 c = own.rgb * light + above.rgb * (rim * rim * rim * up * .45) + sun.rgb * (shine * shine * .22 * open);
    float bulb = max(dot(n, look), 0.);  // what glows is brightest in its middle
    result = seen(mix(c, mix(own.rgb, vec3(1.), bulb * bulb * bulb * .35), own.a));
}
)";

const char* const kTilesFragment = LIGHT(5) R"(
void main() {
    float size = trait[2].z;
    vec2 at = place.xz / size + vec2(trait[3].a, trait[4].a), cell = floor(at), inside = abs(at - cell - .5) * size;
    float half_ = size * .5 - .03, round = .12;
    vec2 corner = max(inside - (half_ - round), 0.);
    float edge = length(corner) - round, pixel = max((fwidth(place.x) + fwidth(place.z)) * .6, .004);
    vec3 tile = mix(own.rgb, trait[3].rgb, mod(cell.x + cell.y, 2.));
    float face = clamp(.5 - edge / pixel, 0., 1.);
    tile *= 1. + .07 * clamp(1. + edge / .05, 0., 1.);
    vec3 c = mix(trait[4].rgb, tile, face);
    vec3 light = above.rgb + sun.rgb * max(-sunWay.y, 0.) * lit();
    result = seen(c * light);
}
)";

// Neither light nor shadow, but haze and the opacity in trait[0].a still count.
const char* const kFlatFragment = LIGHT(1) R"(
void main() { result = seen(own.rgb); }
)";

// Who stands behind something: his whole shape in one colour, and around it a light edge. That is the same figure, a
// little thicker, and so near that the ground under his feet doesn't count as something before it.
const char* const kBehindFragment = SHADER(out vec4 result; void main() { result = vec4(.08, .3, .95, .55); });
const char* const kEdgeVertex = SHADER(
    in vec3 vertex; in vec4 normal; uniform mat4 viewProj; uniform vec4 item[101]; uniform vec4 eye; void main() {
        int row = 5 + 3 * int(normal.w * 255. + .5);
        vec4 p = vec4(vertex, 1.);
        vec3 place = vec3(dot(item[row], p), dot(item[row + 1], p), dot(item[row + 2], p));
        vec3 n = normal.xyz * 2. - 1.;
        n = vec3(dot(item[row].xyz, n), dot(item[row + 1].xyz, n), dot(item[row + 2].xyz, n));
        // These passes are drawn where something nearer is already in the depth buffer. Coming .4
        // towards the eye, the edge ignores what is less than about that far in front of it.
        place += normalize(n) * .07 + normalize(eye.xyz - place) * .4;
        gl_Position = viewProj * vec4(place, 1.);
    });
const char* const kEdgeFragment = SHADER(out vec4 result; void main() { result = vec4(1., 1., 1., .6); });

// The same light, reckoned at the corners only, without shadows and highlights: most of what a processor has to do
// for a picture is done for each pixel. Grounds and roads have corners far behind the camera and far ahead: between
// them only that is right which runs evenly, so haze goes by the depth, and what lies flat has one rim (eye.w).
const char* const kPlainVertex = SHADER(
    in vec3 vertex; in vec4 normal; in vec4 colour; uniform mat4 viewProj; uniform vec4 item[101];
    uniform vec4 sunWay, sun, above, below, eye, haze; out vec4 own; void main() {
        int row = 5 + 3 * int(normal.w * 255. + .5);
        vec4 p = vec4(vertex, 1.);
        vec3 place = vec3(dot(item[row], p), dot(item[row + 1], p), dot(item[row + 2], p));
        vec3 n = normal.xyz * 2. - 1.;
        n = normalize(vec3(dot(item[row].xyz, n), dot(item[row + 1].xyz, n), dot(item[row + 2].xyz, n)));
        vec3 c = colour.rgb * item[0].rgb;
        c = mix(c, vec3(dot(c, vec3(.3, .59, .11))), item[2].x);
        c = mix(c, vec3(.95, .97, 1.), clamp((n.y - 1. + item[2].w * 1.4) * 3., 0., 1.));
        c = mix(c, item[1].rgb, item[1].a * (1. - colour.a));
        float up = n.y * .5 + .5, facing = n.y > .99 ? eye.w : dot(n, normalize(eye.xyz - place));
        float bulb = max(facing, 0.), rim = 1. - bulb;
        vec3 light = mix(below.rgb, above.rgb, up) + sun.rgb * max(dot(n, -sunWay.xyz), 0.);
        vec3 lit = c * light + above.rgb * (rim * rim * rim * up * .45);
        // Glow is mixed in after the light: at 1 nothing of sun, sky or rim is left, only the
        // colour itself, whitened by up to .35 where it faces the eye.
        lit = mix(lit, mix(c, vec3(1.), bulb * bulb * bulb * .35), max(colour.a, item[2].y));
        gl_Position = viewProj * vec4(place, 1.);
        // This needs gl_Position from the line before; in a perspective view its w is the depth.
        // With haze.a = .02 a corner 25 ahead is half in the haze, and one from 50 on wholly.
        own = vec4(mix(lit, haze.rgb, clamp(gl_Position.w * haze.a, 0., 1.)), item[0].a);
    });
const char* const kPlainFragment = SHADER(in vec4 own; out vec4 result; void main() { result = own; });

// Floors have few corners: their light is the same everywhere, and their pattern needs the pixels.
const char* const kPlainTilesVertex = SHADER(
    in vec3 vertex; in vec4 normal; in vec4 colour; uniform mat4 viewProj; uniform vec4 item[101];
    uniform vec4 sunWay, sun, above, haze; out vec3 own; out vec3 other; out vec3 line; out vec3 spot; void main() {
        int row = 5 + 3 * int(normal.w * 255. + .5);
        vec4 p = vec4(vertex, 1.);
        vec3 place = vec3(dot(item[row], p), dot(item[row + 1], p), dot(item[row + 2], p));
        // Reckoned for a floor that looks straight up. The normal's direction isn't used, so a
        // sloping mesh would be lit as if it were level.
        vec3 light = above.rgb + sun.rgb * max(-sunWay.y, 0.);
        vec3 c = colour.rgb * item[0].rgb;
        c = mix(c, vec3(dot(c, vec3(.3, .59, .11))), item[2].x);
        // All three colours of the pattern are lit here, and the pixels have only to choose
        // between them.
        own = mix(c, item[1].rgb, item[1].a) * light;
        other = item[3].rgb * light;
        line = item[4].rgb * light;
        gl_Position = viewProj * vec4(place, 1.);
        // Place in tiles, and the share of haze. The haze isn't clamped yet, since a clamped value
        // wouldn't run evenly between far corners.
        spot = vec3(place.xz / item[2].z + vec2(item[3].a, item[4].a), gl_Position.w * haze.a);
    });
const char* const kPlainTilesFragment =
    SHADER(in vec3 own; in vec3 other; in vec3 line; in vec3 spot; uniform vec4 haze; uniform vec4 trait[3];
           out vec4 result; void main() {
               vec2 cell = floor(spot.xy), inside = abs(spot.xy - cell - .5);
               float pixel = max((fwidth(spot.x) + fwidth(spot.y)) * .6, .002);
               // Everything here is in tiles, so the .03 is divided by the size: with tiles of 2
               // the face ends .485 from the middle.
               float face = clamp(.5 + (.5 - .03 / trait[2].z - max(inside.x, inside.y)) / pixel, 0., 1.);
               // Half the sum has the fraction 0 or .5, for negative cells as well, which makes
               // the chequer.
               vec3 c = mix(line, fract((cell.x + cell.y) * .5) > .25 ? other : own, face);
               result = vec4(mix(c, haze.rgb, clamp(spot.z, 0., 1.)), 1.);
           });

// Serves every pass that needs only places. See-through things write their depth with it and are
// then tested against that depth, so its places must agree with those of kWorldVertex and
// kPlainVertex.
const char* const kShadowVertex =
    SHADER(in vec3 vertex; in vec4 normal; uniform mat4 viewProj; uniform vec4 item[101]; void main() {
        int row = 5 + 3 * int(normal.w * 255. + .5);
        vec4 p = vec4(vertex, 1.);
        gl_Position = viewProj * vec4(dot(item[row], p), dot(item[row + 1], p), dot(item[row + 2], p), 1.);
    });
const char* const kShadowFragment = SHADER(void main(){});

// These corners are in world places already: there are no joints and no `item`.
const char* const kMarkVertex = SHADER(in vec3 vertex; in vec4 colour; in vec2 uv0; uniform mat4 viewProj; out vec4 own;
                                       out vec2 spot; void main() {
                                           own = colour;
                                           spot = uv0;
                                           gl_Position = viewProj * vec4(vertex, 1.);
                                       });
// Blended as colour plus what the alpha leaves of the ground, so colours must come already
// multiplied by alpha. With alpha 0 a mark adds pure light.
const char* const kMarkFragment = SHADER(in vec4 own; in vec2 spot; uniform sampler2D marks; out vec4 result;
                                         void main() { result = texture(marks, spot) * own; });
// What stands before a sign lets it shine through, and keeps its own colours.
const char* const kHiddenMarkFragment = SHADER(in vec4 own; in vec2 spot; uniform sampler2D marks; out vec4 result;
                                               void main() { result = texture(marks, spot) * own * .15; });

// A triangle that covers the picture. Textures that were drawn into have their first row on top.
const char* const kScreenVertex =
    SHADER(in vec3 vertex; uniform float flip; uniform vec4 item[3]; out vec2 spot; out vec3 way; void main() {
        spot = vec2(vertex.x, -vertex.y) * .5 + .5;
        way = item[0].xyz + item[1].xyz * vertex.x + item[2].xyz * vertex.y;
        // The depth is just short of the far end: where nothing was drawn the sky passes the test,
        // and nearly everything else stays before it.
        gl_Position = vec4(vertex.x, vertex.y * flip, .999999, 1.);
    });

const char* const kSkyFragment = SHADER(in vec3 way; uniform vec4 trait[6]; out vec4 result; void main() {
    float h = normalize(way).y;
    // The root makes the colour change fastest near the horizon: at h = .1 it is .4 of the way up
    // already, and from h = .625 all of it. Below, the ground colour is reached at h = -.25.
    vec3 c = h > 0. ? mix(trait[4].rgb, trait[3].rgb, sqrt(clamp(h * 1.6, 0., 1.)))
                    : mix(trait[4].rgb, trait[5].rgb, clamp(-h * 4., 0., 1.));
    result = vec4(c, 1.);
});

const char* const kBlurFragment =
    SHADER(in vec2 spot; uniform sampler2D picture; uniform vec4 trait[4]; out vec4 result; void main() {
        vec2 d = trait[3].xy;
        // Blurs along one direction, given by trait[3].xy. If that is one pixel, the looks fall
        // between two pixels and the linear filter weighs both, so five looks do the work of nine.
        // The weights add up to nearly 1, which keeps the brightness.
        result = texture(picture, spot) * .227 +
                 (texture(picture, spot + d * 1.385) + texture(picture, spot - d * 1.385)) * .316 +
                 (texture(picture, spot + d * 3.231) + texture(picture, spot - d * 3.231)) * .0703;
    });

// item 3: grey, radial, twice, -; item 4: centre; item 5: fade
const char* const kLensFragment =
    SHADER(in vec2 spot; uniform sampler2D picture; uniform vec4 trait[6]; out vec4 result; void main() {
        vec3 c = texture(picture, spot).rgb;
        if (trait[3].y > 0.) {
            // Seven steps towards the centre: at strength 1 the last one is .21 of the way. With
            // the first look that makes eight, hence the .125.
            vec2 step_ = (trait[4].xy - spot) * trait[3].y * .03;
            for (int i = 1; i < 8; i++) c += texture(picture, spot + step_ * float(i)).rgb;
            c *= .125;
        }
        if (trait[3].z > 0.) {
            vec2 apart = vec2(trait[3].z, trait[3].z * .3);
            // The two shifted pictures are read from the source again, so they don't carry the
            // radial blur; the weights add up to 1.
            c = c * .4 + texture(picture, spot + apart).rgb * .3 + texture(picture, spot - apart).rgb * .3;
        }
        c = mix(c, vec3(dot(c, vec3(.3, .59, .11))), trait[3].x);
        result = vec4(mix(c, trait[5].rgb, trait[5].a), 1.);
    });
