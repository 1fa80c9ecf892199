#pragma once
// UIGameManager is what all screens ask for, in many topics. Each topic has a header of its own, for who needs no more:
//     if (FightTeam::Instance()->HasFullTeam()) icon->sprite = Lookups::GetSprite(6001);
template <class Self>
class Topic {
public:
    static Self* Instance();  // UIGameManager, seen as this topic; not to be kept
};
