#include "game/flow/panel_preview.h"

#include "engine/base/log.h"
#include "engine/base/options.h"
#include "engine/base/paths.h"
#include "engine/base/settings_store.h"
#include "engine/core/scene.h"
#include "game/core/data_manager.h"
#include "game/core/panel_name.h"
#include "game/core/time_data_manager.h"
#include "game/sdk/qkalvora.h"
#include "game/ui/ui_manager.h"

static const Option panel("panel", "NAME", "open this screen at once, on the guest's save");

namespace {
class Preview : public Component {
public:
    void onFrame() override {
        if (isLoggingIn || !DataManager::LoadOver || !TimeDataManager::isServerTime) return;
        constexpr int kAsGuest = 1;
        isLoggingIn = true;  // many screens show what the servers know of him
        QKalvora::doInit(kAsGuest, Action<Shared<SDKAccount>>(this, &Preview::open));
    }
    void open() {
        auto id = enumValue<PanelName>(panel.text());
        if (!id) logError("there is no screen \"" + panel.text() + "\"");
        UIManagerBase::Instances()->OpenPanel(PanelName::MainPanel);
        if (id && *id != PanelName::MainPanel) UIManagerBase::Instances()->OpenPanel(*id);
        object()->destroy();
    }
    DESCRIBE(Preview)

private:
    bool isLoggingIn = false;
};
}

bool previewPanel() {
    if (!panel) return false;
    if (!settings().open(userPath("guest.xml"))) logError(settings().problem());
    loadScene("0-0");
    QKalvora::Instance();
    TimeDataManager::Instance();
    DataManager::Instance();
    ObjectRef preview = Object::make("preview");
    preview->surviveScenes();  // the screen may bring its own
    preview->add<Preview>();
    return true;
}
