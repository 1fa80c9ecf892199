#include "engine/screen/text_layout.h"

#include "engine/screen/glyphs.h"
#include "engine/screen/markup.h"

// A rectangle that was made to fit a text must not wrap it because of a rounding error.
constexpr float kTolerance = .05f;

namespace {
struct Line {
    int first = 0, end = 0;
    float width = 0;   // without the blanks at its end
    float height = 0;  // with the spacing
    float size = 0;    // of its largest letter
};
}

static bool oneOf(char32_t c, std::u32string_view set) { return set.find(c) != set.npos; }

// Chinese breaks anywhere, words only at blanks; no line starts with closing punctuation or ends with opening one.
static bool canBreak(char32_t before, char32_t after) {
    constexpr char32_t kWide = 0x2E80;  // from here on: Chinese characters, their punctuation, emoji
    if (oneOf(after, U"!),.:;?]}%°·’”…‰℃—、。〉》」』】〕〗！％），．：；？］｝～") ||
        oneOf(before, U"([{$¥‘“〈《「『【〔〖（［｛￥"))
        return false;
    return before >= kWide || after >= kWide || before == 0 || after == 0;  // 0: a picture
}

// `breaksAt`: a letter that begins a line wherever one can begin there
static std::vector<Line> breakLines(const MarkedText& text, const TextStyle& style, float width, float factor,
                                    int breaksAt = -1) {
    std::vector<Line> lines;
    const int count = int(text.quads.size());
    const float limit = style.wrap ? width + kTolerance : 1e9f;
    Line line;
    float pen = 0;
    int previous = -1;                        // the last letter or picture of this line
    int breakAt = 0;                          // the last letter that could start the next line, 0: none yet
    float widthAtBreak = 0, sizeAtBreak = 0;  // of what stands before it
    auto finish = [&](int end) {
        line.end = end;
        if (line.size == 0) line.size = text.quads[line.first].size * factor;
        line.height = line.size * kLineHeight * style.lineSpacing;
        lines.push_back(line);
        line = {.first = end};
        pen = 0;
        previous = -1;
        breakAt = 0;
    };
    for (int i = 0; i < count; i++) {
        const TextPart part = text.parts[i];
        if (part == TextPart::Hidden) continue;
        if (part == TextPart::Break) {
            finish(i + 1);
            continue;
        }
        const TextQuad& quad = text.quads[i];
        const float advance = text.widths[i] * quad.size * factor;
        if (part == TextPart::Blank) {
            pen += advance;
            continue;
        }
        if (previous >= 0) {
            bool blankBetween = pen > line.width;  // it hangs over the end of the line
            if (blankBetween || canBreak(text.quads[previous].character, quad.character))
                breakAt = i, widthAtBreak = line.width, sizeAtBreak = line.size;
            if (pen + advance > limit || (i == breaksAt && i == breakAt)) {
                int end = i;
                if (breakAt) {
                    end = breakAt;
                    line.width = widthAtBreak;
                    line.size = sizeAtBreak;
                }
                finish(end);
                i = end - 1;
                continue;
            }
        }
        pen += advance;
        line.width = pen;
        line.size = std::max(line.size, quad.size * factor);
        previous = i;
    }
    finish(count);
    return lines;
}

// Lines in the middle look best when they are about as long as each other, and end where the sentence pauses.
static std::vector<Line> evenLines(const MarkedText& text, const TextStyle& style, float width,
                                   std::vector<Line> lines) {
    auto pausesBefore = [&](int letter) {
        return oneOf(text.quads[size_t(letter) - 1].character, U"，。！？；：…,.!?;:");
    };
    auto unevenness = [&](const std::vector<Line>& all) {
        auto [shortest, longest] = std::ranges::minmax(all, {}, &Line::width);
        const auto pauses = std::ranges::count_if(all.begin(), all.end() - 1, pausesBefore, &Line::end);
        return 1 - shortest.width / longest.width - .5f * float(pauses) / float(all.size() - 1);
    };
    float least = unevenness(lines);
    auto compare = [&](std::vector<Line> others) {
        if (others.size() != lines.size()) return;
        const float uneven = unevenness(others);
        if (uneven >= least) return;
        least = uneven;
        lines = std::move(others);
    };
    for (float narrower = width - style.size; narrower > width * .5f; narrower -= style.size)
        compare(breakLines(text, style, narrower, 1));
    for (int i = 1; i < int(text.quads.size()); i++)
        if (pausesBefore(i)) compare(breakLines(text, style, width, 1, i));
    return lines;
}

// One or two characters alone on the last line look lost: then all lines get a little shorter, as long as that makes no
// further one.
static std::vector<Line> balancedLines(const MarkedText& text, const TextStyle& style, float width) {
    std::vector<Line> lines = breakLines(text, style, width, 1);
    if (style.across == Across::Middle && lines.size() > 1 && lines.size() < 4 &&
        !std::ranges::count(text.parts, TextPart::Break))
        return evenLines(text, style, width, std::move(lines));
    auto isLost = [&](const std::vector<Line>& l) {
        return l.size() > 1 && l.back().width > 0 && l.back().width < 2.5f * l.back().size &&
               text.parts[size_t(l[l.size() - 2].end) - 1] != TextPart::Break;
    };
    for (float part = .95f; part > .6f && isLost(lines); part -= .05f) {
        std::vector<Line> shorter = breakLines(text, style, width * part, 1);
        if (shorter.size() > lines.size()) break;
        lines = std::move(shorter);
    }
    return lines;
}

static Vec2 sizeOf(const std::vector<Line>& lines) {
    Vec2 size;
    for (const Line& line : lines) size = {std::max(size.x, line.width), size.y + line.height};
    return size;
}

// The largest whole letter size at which everything fits.
static float shrink(const MarkedText& text, const TextStyle& style, Vec2 rectangle, std::vector<Line>& lines) {
    auto fits = [&] {
        Vec2 size = sizeOf(lines);
        return size.x <= rectangle.x + kTolerance && size.y <= rectangle.y + kTolerance;
    };
    float low = std::min(style.smallest, style.size), high = style.size;
    if (fits()) return high;
    while (high - low > 1) {
        float middle = std::ceil((low + high) / 2);
        if (middle >= high) break;
        lines = breakLines(text, style, rectangle.x, middle / style.size);
        (fits() ? low : high) = middle;
    }
    lines = breakLines(text, style, rectangle.x, low / style.size);
    return low;
}

// Leaves out the lines below the rectangle and, of a line that isn't wrapped, the letters beyond its end.
static void cut(const MarkedText& text, const TextStyle& style, Vec2 rectangle, std::vector<Line>& lines) {
    float height = 0;
    for (size_t i = 0; i < lines.size(); i++) {
        height += lines[i].height;
        if (i > 0 && height > rectangle.y + kTolerance) {
            lines.resize(i);
            break;
        }
    }
    if (style.wrap) return;
    for (Line& line : lines) {
        if (line.width <= rectangle.x + kTolerance) continue;
        float pen = 0;
        for (int i = line.first; i < line.end; i++) {
            float next = pen + text.widths[i] * text.quads[i].size;
            if (next > rectangle.x + kTolerance && pen > 0) {
                line.end = i;
                break;
            }
            pen = next;
        }
        line.width = pen;
    }
}

TextLayout layoutText(std::string_view source, const TextStyle& wanted, Vec2 rectangle) {
    TextStyle style = wanted;
    style.size = std::max(style.size, 1.f);  // one that is still growing from nothing
    MarkedText text = readMarkup(source, style);
    std::vector<Line> lines = balancedLines(text, style, rectangle.x);
    TextLayout layout;
    layout.letterSize = style.size;
    if (style.overflow == Overflow::Shrink) layout.letterSize = shrink(text, style, rectangle, lines);
    if (style.overflow == Overflow::Clip) cut(text, style, rectangle, lines);
    const float factor = layout.letterSize / style.size;
    layout.size = sizeOf(lines);
    layout.quads = std::move(text.quads);

    const float across = style.across == Across::Left ? 0 : style.across == Across::Middle ? .5f : 1;
    const float upright = style.upright == Upright::Bottom ? 0 : style.upright == Upright::Middle ? .5f : 1;
    float top = layout.size.y + (rectangle.y - layout.size.y) * upright;
    int next = 0;
    Vec2 pen;
    auto leaveOut = [&](int until) {
        for (; next < until; next++) {
            TextQuad& quad = layout.quads[next];
            quad.character = 0;
            quad.size *= factor;
            quad.box = {pen, pen + Vec2{0, quad.size}};
        }
    };
    for (const Line& line : lines) {
        leaveOut(line.first);
        layout.lines.push_back(line.first);
        // Boxes of the letters' size stand in the middle of the line; smaller letters share the baseline.
        const float baseline = top - line.height / 2 - line.size * (.5f - kBaseline);
        pen.x = (rectangle.x - line.width) * across;
        for (; next < line.end; next++) {
            TextQuad& quad = layout.quads[next];
            quad.size *= factor;
            pen.y = baseline - quad.size * kBaseline;
            float advance = text.widths[next] * quad.size;
            quad.box = {pen, pen + Vec2{advance, quad.size}};
            pen.x += advance;
        }
        top -= line.height;
    }
    leaveOut(int(layout.quads.size()));
    return layout;
}

Vec2 preferredSize(std::string_view text, const TextStyle& style, float width) {
    return sizeOf(breakLines(readMarkup(text, style), style, width, 1));
}
