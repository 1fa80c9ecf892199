#pragma once
// The ids of goods that code speaks of by name; all others are just numbers with a row in some table. Operations on
// goods take a GoodsId, which each of these is.
#include "engine/core/describe.h"

ENUM(AllItems,
     // Currencies and items
     其他, 钻石, 金币, 体力, 初级经验芯片, 中级经验芯片, 高级经验芯片, 顶级经验芯片, 终级经验芯片, 低级体力回复器,
     高级体力回复器, 二星进阶卷, 三星进阶卷, 四星进阶卷, 五星进阶卷, 六星进阶卷, 五星直升卷, 六星直升卷, 能量核心,
     火花水晶, 扫荡券, 荣誉币, 光之石, 闪耀光之石, 角色选择器, 翊镝皮肤碎片 = 26, 胜利徽章, 羁绊之核, 圣诞袜, 玩家经验,
     小剪刀, 金钥匙, 许愿福袋, 锤子, 飒晟麟韬徽章 = 48, 夏日小钥匙, 三星直升券 = 57, 四星直升券, 五星直升券, 光影源石,
     寄宿宝石, 粗糙合金 = 65, 普通合金, 光能块 = 69, 暗能块, 结构框架, 合金框架, 工程原料 = 75, 聚合物, 液态合金,
     公会货币 = 87, 福气值, 鸾霖琥锐水晶 = 102, 澜颢水晶, 曜翎水晶, 珺琮瑄珑水晶, 珂黎岱霓水晶, 獬钺黛水晶, 星穹之源,
     勋章经验, 星穹钥匙, 七日目标积分, 万能碎片 = 200, 装备礼包 = 301, 公会资金 = 501, 公会贡献,
     // Runes
     宇宙尘埃 = 1001, 光之碎片, 暗之砂砾, 力量源晶初级, 力量源晶中级, 力量源晶高级, 力量源晶顶级, 生命源晶初级,
     生命源晶中级, 生命源晶高级, 生命源晶顶级, 抵抗源晶初级, 抵抗源晶中级, 抵抗源晶高级, 抵抗源晶顶级, 破法源晶初级,
     破法源晶中级, 破法源晶高级, 破法源晶顶级, 灵敏源晶初级, 灵敏源晶中级, 灵敏源晶高级, 灵敏源晶顶级, 暴击源晶初级,
     暴击源晶中级, 暴击源晶高级, 暴击源晶顶级, 重伤源晶初级, 重伤源晶中级, 重伤源晶高级, 重伤源晶顶级, 精准源晶初级,
     精准源晶中级, 精准源晶高级, 精准源晶顶级,
     // Fragments that make no hero
     重光碎片 = 2026, 爆炎碎片, 疾风碎片, 电击碎片, 暗耀碎片, 起源碎片, 等离子, 正义之心 = 2200,
     // Gift boxes
     源晶礼包 = 4001, 装备礼包1, 装备礼包2, 装备礼包3, 变身器礼包1, 变身器礼包2, 变身器礼包3, 卡牌礼包1, 卡牌礼包2,
     卡牌礼包3, 隼濯泓箱子 = 4015,
     // Packs, which turn into what is in them
     SS级角色奢华包 = 7001, 獬钺黛电弧礼包, 六星直升礼包, ss级角色经济包, 橙色装备礼包, 橙色变身器礼包, 橙色卡牌礼包,
     终极经验礼包, 超值万能碎片礼包, 航空港建材大礼包 = 7011, 洵漪鼎犀礼包 = 7014, 双子六星新礼包, 星甲勋章200 = 7017,
     星甲勋章600, 星甲勋章1000, 七日目标10积分, 七日目标30积分, 七日目标50积分,
     // No goods, but what something was spent for
     技能升级 = 100005, 修改名字 = 100008, 升级羁绊 = 100020)

// The most common of them
ENUM(Items, Diamond_钻石 = 1, Gold_金币, Energy_体力, HonorCurrency_荣誉币 = 21, UniversalDebris_万能碎片 = 200,
     Plasma_等离子 = 2032)

struct GoodsId {
    constexpr GoodsId(int number) : number(number) {}
    constexpr GoodsId(AllItems item) : number(int(item)) {}
    constexpr GoodsId(Items item) : number(int(item)) {}
    constexpr operator int() const { return number; }
    int number;
};
