#include "game/sdk/res_model.h"

#include "engine/base/json.h"

std::optional<QResModel> QResModel::parse(const std::string& reply) {
    const Json json = Json::parse(reply);
    if (!json.is(Json::Object)) return {};
    QResModel model{.status = json["status"].integer(), .jsonData = reply};
    for (auto& file : json["data"].items()) {
        if (!model.models) model.models.emplace();
        if (!file.is(Json::Object)) continue;
        model.models->push_back({file["name"].text(), file["version"].text(), file["url"].text()});
    }
    return model;
}
