#include "game/gear/power_gem_data.h"

DESCRIBE_TYPE(PowerGemData, fields(ID, Level, Name, NameIcon, Type, Rarity, Attribute, AttributeProb, ComposeTarget,
                                   ComposeProb, AddId, Price))
DESCRIBE_TYPE(PowerGemAttributeXML, fields(ID, Attribute, ValueMin, ValueMax))
