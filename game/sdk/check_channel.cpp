#include "game/sdk/check_channel.h"

#include "game/sdk/qchannel_id.h"

DESCRIBE_TYPE(CheckChannelObject, fields(channelId))
DESCRIBE_TYPE(CheckChannelImage, fields(imageContent))
DESCRIBE_TYPE(CheckChannelRawImage)
DESCRIBE_TYPE(CheckChannelText, fields(textContent))

static bool isCarrier() { return QChannelID::IsHLNG() || QChannelID::IsXYNG(); }

void CheckChannelObject::onCreated() {
    if (channelId == ChannelIdEnum::翔沅) object()->setActive(QChannelID::IsXYNG());
    if (channelId == ChannelIdEnum::汇朗) object()->setActive(QChannelID::IsHLNG());
}
void CheckChannelImage::onCreated() {
    auto image = get<Image>();
    if (isCarrier() && image && imageContent.size() > 1) image->sprite = imageContent[1];
}
void CheckChannelRawImage::onCreated() {
    auto image = get<RawImage>();
    if (isCarrier() && image && textureContent.size() > 1) image->texture = textureContent[1];
}
void CheckChannelText::onCreated() {
    auto label = get<Label>();
    if (isCarrier() && label && textContent.size() > 1) label->text = textContent[1];
}
