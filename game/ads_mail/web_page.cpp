#include "game/ads_mail/web_page.h"

#include "engine/base/text.h"
#include "engine/base/web.h"
#include "game/ads_mail/told_goods.h"

DESCRIBE_TYPE(WebView,
              fields(Loading, Failure, Sheet, PageButton, PageNote, PageTitle, PageText, NoteText, PictureBack,
                     PictureIcon, PageGoods),
              calls(Reload, Press))

// ---- Reading ------------------------------------------------------------------------------------------------------

static std::string cut(const Json& text, size_t characters) {
    return toUtf8(std::u32string_view(toCharacters(text.text())).substr(0, characters));
}

static std::optional<Colour> colourTold(const std::string& text) {
    constexpr size_t kLength = 7;
    if (text.size() != kLength || text[0] != '#' || text.find_first_not_of("0123456789abcdefABCDEF", 1) != text.npos)
        return {};
    Colour colour;
    parseValue(text, colour);
    return colour;
}

WebPicture WebPicture::of(const Json& told) {
    constexpr size_t kLongestName = 12, kMostColours = 3;
    WebPicture picture;
    if (const std::string icon = cut(told["icon"], kLongestName); !icon.empty())
        picture.icon = findSprite(hasSprite(icon) ? icon : "gift");
    for (const Json& entry : told["colours"].items())
        if (auto colour = colourTold(entry.text()); colour && picture.colours.size() < kMostColours)
            picture.colours.push_back(*colour);
    if (picture.colours.empty()) picture.colours = {{.3f, .75f, 1}, {.13f, .47f, .91f}};
    return picture;
}

void WebPicture::show(Ref<Box> back, Ref<Image> front) const {
    back->fill = colours;
    front->sprite = icon;
}

std::optional<WebPage> WebPage::of(const std::string& answer) {
    constexpr size_t kTitle = 16, kText = 400, kButton = 8, kTake = 40, kGoods = 4;
    const Json reply = Json::parse(answer);
    const Json& told = reply["data"];
    if (reply["status"].integer() != 1 || !told.is(Json::Object)) return {};
    WebPage page{.title = cut(told["title"], kTitle),
                 .text = cut(told["text"], kText),
                 .picture = WebPicture::of(told["picture"]),
                 .goods = goodsTold(told["goods"]).value_or(std::vector<GoodsInfo>()),
                 .button = cut(told["button"]["text"], kButton),
                 .take = cut(told["button"]["take"], kTake)};
    if (page.goods.size() > kGoods) page.goods.resize(kGoods);
    return page;
}

// ---- Showing ------------------------------------------------------------------------------------------------------

void WebView::Load(const std::string& url) {
    address = url;
    stopRoutines();  // another page may be on its way
    showOnly(Loading);
    start(load(url));
}
void WebView::Reload() { Load(address); }

Routine WebView::load(std::string url) {
    WebCall call = webGet(url);
    co_await call;
    if (auto page = WebPage::of(call.answer().text)) show(*page);
    else showOnly(Failure);
}

void WebView::show(const WebPage& page) {
    shown = page;
    showOnly(Sheet);
    PageTitle->text = page.title;
    PageText->text = page.text;
    page.picture.show(PictureBack, PictureIcon);
    Tile::showRow(PageGoods, page.goods);
    PageButton->setActive(!page.take.empty());
    PageButton->below("Text")->get<Label>()->text = page.button;
    PageNote->setActive(page.take.empty() && !page.button.empty());
    NoteText->text = page.button;
}
void WebView::showOnly(ObjectRef part) {
    for (ObjectRef one : {Loading, Failure, Sheet}) one->setActive(one == part);
}

void WebView::Press() {
    PageButton->hide();  // until the page has heard of it
    onTake(shown.take);
}
