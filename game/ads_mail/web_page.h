#pragma once
// The publisher's web pages, as far as the game can show them: a title, a text, a picture, goods and a button, told as
// JSON. Nothing in them runs: they become texts and pictures of the game, cut to size, and all that the button can do
// is to ask for the page's reward.
//     {"status":1,"data":{"title":"...","text":"...","picture":{"icon":"present","colours":["#FFC64A","#FF8B24"]},
//                         "goods":["1_1_20"],"button":{"text":"领取","take":"2024-03-07"}}}
#include <optional>

#include "engine/base/json.h"
#include "engine/core/component.h"
#include "engine/screen/controls.h"
#include "game/ui/goods_info.h"
#include "game/ui/tile.h"

struct WebPicture {
    Sprite icon;
    std::vector<Colour> colours;
    static WebPicture of(const Json& told);
    void show(Ref<Box> back, Ref<Image> front) const;
};

struct WebPage {
    std::string title, text;
    WebPicture picture;
    std::vector<GoodsInfo> goods;
    std::string button, take;  // no text: there is no button; nothing to take: it can't be pressed
    static std::optional<WebPage> of(const std::string& answer);
};

// The frame of a window in which one is shown.
class WebView : public Component {
public:
    Event<std::string> onTake;
    void Load(const std::string& url);
    void Reload();
    void Press();
    DESCRIBED

private:
    Routine load(std::string url);
    void show(const WebPage& page);
    void showOnly(ObjectRef part);

    std::string address;
    WebPage shown;
    ObjectRef Loading, Failure, Sheet, PageButton, PageNote;
    Ref<Label> PageTitle, PageText, NoteText;
    Ref<Box> PictureBack;
    Ref<Image> PictureIcon;
    std::vector<Ref<Tile>> PageGoods;
};
