// Stands over all screens for as long as progress doesn't reach the disk. It takes no presses: a fight goes on below
// it.
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/core/component.h"
#include "engine/screen/controls.h"

namespace {
class SaveWarning : public Component {
public:
    ObjectRef Strip;
    Ref<Label> Reason;

    void onFrame() override {
        std::error_code error = settings().writeError();
        if (error)
            Reason->text = fillIn("进度无法保存：{0}。正在不断重试，保存成功之前请不要退出游戏！", adviceFor(error));
        Strip->setActive(bool(error));
    }
    DESCRIBE(SaveWarning, fields(Strip, Reason))

private:
    static const char* adviceFor(std::error_code error) {
        using enum std::errc;
        if (error == no_space_on_device || error.value() == EDQUOT) return "磁盘已满，请清理出一些空间";
        if (error == permission_denied || error == operation_not_permitted || error == read_only_file_system)
            return "存档文件夹不允许写入，请检查它的权限";
        return "磁盘出错，请检查存档所在的磁盘";
    }
};
}
