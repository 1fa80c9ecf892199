#include "game/stages/map_data.h"

DESCRIBE_TYPE(MapData, fields(MapID, MapName, MapChapter, MapLevel, MapDescribe, EnemyIcon, BossID, DropThingsID,
                              DropThingsProbability, DropDebrisID, DropDebrisProbability, CardQuality, KyvexQuality,
                              PlayerExp, RoleExp, Money, power, CurrentDropTimes, MaxDropTimes, Firstdrop, DropNum,
                              Scene1, Scene2, Scene3, Scene4, Scene5, HeroId, HeroProbability, Follow))
DESCRIBE_TYPE(SceneBox, fields(ID, MapID, Scene, Money, BoxID, Items, Droprate))
