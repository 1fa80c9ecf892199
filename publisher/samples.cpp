// Services that other games of the publisher use and this one doesn't. Each request has one answer, which stands in
// content/publisher/samples.xml.
#include <array>

#include "engine/base/bridge.h"
#include "engine/base/paths.h"
#include "engine/base/xml.h"
#include "publisher/server.h"

namespace {
Json sampleFor(const std::string& name) {
    static const XmlDocument samples = XmlDocument::load(contentPath("publisher/samples.xml"));
    for (XmlNode sample : samples.root())
        if (sample.attribute("to") == name) return Json::parse(sample.text());
    throw Refusal{0, "there is no sample for " + name};
}

template <size_t>
using Text = std::string;

// All their arguments are texts. The last ones say who waits.
enum class Waiting { Object, ItsOperation, Facade };
template <Waiting who, size_t... i>
BridgeOperation answering(const char* name, std::index_sequence<i...>) {
    return {name, std::function<void(Text<i>...)>([=](const Text<i>&... arguments) {
                const std::array all{arguments...};
                Asker asker{all.back()};
                if constexpr (who == Waiting::ItsOperation) asker = {all[all.size() - 2], all.back()};
                if constexpr (who == Waiting::Facade) asker = facade(all.back());
                request(name, asker, sampleFor, std::string(name));
            })};
}
template <size_t subjects>
BridgeOperation told(const char* name) {
    return answering<Waiting::Object>(name, std::make_index_sequence<subjects + 1>());
}
template <size_t subjects>
BridgeOperation toldAt(const char* name) {
    return answering<Waiting::ItsOperation>(name, std::make_index_sequence<subjects + 2>());
}
template <size_t subjects>
BridgeOperation toldFacade(const char* name) {
    return answering<Waiting::Facade>(name, std::make_index_sequence<subjects + 1>());
}

const BridgeClass platform("com.kalv.gamecenter.sdk.p62048.GameAPI",
                           {told<0>("doGameLogin"), told<2>("doGameServerLogin"), toldAt<0>("getServerActivityConfig"),
                            toldAt<2>("setSeverRankData"), toldAt<1>("getSeverRankData")});
const BridgeClass auctions("com.kalv.sdk.auction.AuctionAPI",
                           {toldAt<1>("openBox"), toldAt<0>("getOpendBoxRewardList"),
                            toldAt<1>("getOpendBoxRewardToLoal"), toldAt<3>("auctionOpendBoxReward"),
                            toldAt<1>("cancelAction"), toldAt<3>("bidding"), toldAt<4>("getAuctionList"),
                            toldAt<1>("breakDownReward"), toldAt<0>("getMyAuctionBids")});
const BridgeClass guilds("com.kalv.gamecenter.sdk.offline.api.AllianceAPI",
                         {told<0>("getPlanetList"), told<2>("getPlanetWarRank"), told<2>("getPlanetWarRivalInfo"),
                          told<3>("setPlanetWarResult"), told<3>("fetchRankByType"), told<1>("blessPublish"),
                          told<1>("blessPray"), told<0>("blessList"), told<0>("blessBeenWs")});
const BridgeClass sdk(kSdkClass, {told<2>("getGameResourceVersion"), toldFacade<1>("getAddRankT"),
                                  toldFacade<1>("getPVPWarRewardListT")});
}
