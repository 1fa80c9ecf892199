#include "game/sdk/qandroid.h"

#include "engine/base/bridge.h"
#include "engine/base/device.h"
#include "engine/base/log.h"
#include "engine/core/object.h"
#include "game/sdk/i_vyr.h"
#include "game/sdk/test_helper.h"

void QAndroid::tryCallMethod(const std::string& methodName, Action<std::string> callback,
                             std::vector<std::string> values) const {
    const std::string waiting = InternalHelper::createCallback(methodName, callback);
    values.push_back(waiting);
    if (namesOperation) values.push_back(IVyr::METHOD_CALLBACK);
    try {
        if (!Device::isEditor()) {
            AndroidClass(classPath).callWith(methodName, {values.begin(), values.end()});
            return;
        }
        if (TestHelper::invoke("QPCEditor", editorType, methodName, values)) return;
        logDebug(methodName + " 没有实现");
    } catch (const std::exception& e) { logError(methodName + ": " + e.what()); }
    if (auto object = Object::find(waiting)) object->get<QSDK_StringCallback>()->OnResult("");
}
