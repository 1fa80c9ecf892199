#include "game/battle/combatants/role_base.h"

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "engine/core/animator.h"
#include "engine/world/camera.h"
#include "engine/world/mover.h"
#include "engine/world/nav_agent.h"
#include "engine/world/particles.h"
#include "game/battle/combatants/camera_manager.h"
#include "game/battle/combatants/crowd.h"
#include "game/battle/combatants/effect_audio_manager.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/effects/afterimages.h"
#include "game/battle/effects/ground_marks.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/fighters.h"
#include "game/battle/resource_pool.h"
#include "game/battle/skills/archer_bullet.h"
#include "game/battle/skills/buff_area.h"
#include "game/battle/skills/sides.h"
#include "game/battle/skills/skill_data.h"
#include "game/core/const_data.h"
#include "game/flow/game_manager.h"
#include "game/flow/play.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/hero_exceptions.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/skill_data_manager.h"

DESCRIBE_TYPE(RoleBase)

ObjectRef overHeads() {
    auto level = LevelManger::Instance();
    return level ? level->OverHeads : ObjectRef();
}
float groundHeight() {
    auto team = *PlayerManager::Instance;
    return team && !team->playerBitthPoint.empty() ? team->playerBitthPoint[0]->worldPosition().y : 0;
}

void RoleBase::findParts() {
    roleInfo = get<RoleInfo>();
    animator = object()->below<Animator>(Hidden::With);
    moveControl = get<Mover>();
    autoAgent = get<NavAgent>();
    obstacle = get<NavObstacle>();
    head = roleInfo->head;
    navY = groundHeight();
}

void RoleBase::walks(bool on) {
    if (obstacle) obstacle->enable(!on);
    if (autoAgent) autoAgent->enable(on);
}

// ---- Life ---------------------------------------------------------------------------------------------------------

void RoleBase::addHp(float hp) {
    if (isDead || (hp < 0 && invincible > 0) || std::abs(hp) < .01f) return;
    RoleInfo& r = *roleInfo;
    hp *= LevelManger::force();
    r.CurHp = std::min(r.HP, r.CurHp + hp);
    showDamageNum(std::abs(hp), hp > 0 ? 2 : 3);
    if (hp < 0 && isHero()) playMoment("drained");
    if (hp > 0)
        for (auto& skill : PassiveSkills)
            if (skill->ConditionID == SkillConditionID::当前生命比例 &&
                r.CurHp / r.HP > float(skill->ConditionArgu) / 100)
                skill->noTrg = true;
    if (r.CurHp < 0) die();
}

static bool fieldIsSeen() {
    auto camera = CameraManager::getInstance();
    return !Play::now->isSkillShow() && camera && camera->MainCamera->enabled();
}

// Where six heroes fight at once, what the player's own does and suffers stands out.
static bool isAmongOthers(const RoleBase& role, Ref<RoleBase> by) {
    return Play::now->isHonourBattle() && !PlayerManager::isSteered(role) && !(by && PlayerManager::isSteered(*by));
}

static void showLabel(const RoleBase& role, const std::string& name, int value, Ref<RoleBase> by) {
    if (!role.head || !overHeads() || !fieldIsSeen()) return;
    if (ObjectRef label = ResourcePool::Instance()->Spawn(name, {}, {}, PoolType::Normal, overHeads()))
        label->get<DamageNum>()->Init(role.head, value, role.roleInfo->radius(), isAmongOthers(role, by));
}
void RoleBase::showDamageNum(float life, int type, Ref<RoleBase> by) {
    const std::string* names[] = {&roleInfo->DamageNum, &roleInfo->CritHitNum, &roleInfo->AddHpnum,
                                  &roleInfo->ReduceHpNum};
    if (life > 0 && type >= 0 && type < 4) showLabel(*this, *names[type], std::max(1, int(life)), by);
}
void RoleBase::showTag(int type, Ref<RoleBase> by) {
    const std::string& tag = type == kImmune ? roleInfo->MianyiPrefab : roleInfo->MissPrefab;
    showLabel(*this, tag, 0, by);
    playMoment(tag);
}

// ---- States -------------------------------------------------------------------------------------------------------

Shared<Buff> RoleBase::findBuff(int buffid) const {
    for (auto& buff : buffLists)
        if (buff->BuffID == buffid) return buff;
    return {};
}
bool RoleBase::isIll() const {
    return std::any_of(buffLists.begin(), buffLists.end(), [](auto& b) { return b->isBad() && b->templift > 0; });
}

void RoleBase::AddtoBuffRecord(int buffid, float cd) {
    for (auto& record : buffRecords)
        if (record.buffID == buffid) return void(record.curBuffCD = cd);
    buffRecords.push_back({buffid, cd});
}
bool RoleBase::BuffIsInCD(int id) const {
    return std::any_of(buffRecords.begin(), buffRecords.end(),
                       [&](auto& record) { return record.buffID == id && record.curBuffCD > 0; });
}
void RoleBase::BuffCdUpdate() {
    for (auto& record : buffRecords) record.curBuffCD -= Clock::delta();
}

void RoleBase::addBuffToList(Shared<Buff> buff, bool replace, bool isPassiveBuff, bool willcd) {
    if (buff->BuffID < 1 || Play::now->isSkillShow()) return;
    if (!buff->data) return logError("there is no state " + std::to_string(buff->BuffID));
    const BuffData& row = *buff->data;
    buff->isPassive = isPassiveBuff;
    bool waits = BuffIsInCD(buff->BuffID);
    if (waits && !willcd && !replace && !row.IsSuperpose) return;
    if (waits && buff->isAdd) return;
    AddtoBuffRecord(buff->BuffID, row.CD + (buff->isAdd ? 0 : buff->life));

    if (auto there = findBuff(buff->BuffID)) {
        if (replace && there->isAdd) {
            there->curAddcount = std::min(there->maxAddcount, there->curAddcount + 1);
            return there->BuffReplace(there->curAddcount * 100, *this);
        }
        if (replace) return there->BuffReplace(buff->percentage, *this);
        if (!row.IsSuperpose) return there->BuffRest(*buff);
        buff->curAddcount = 1;
        return buffLists.push_back(buff);
    }
    bool binds = buff->status() == BuffStatus::Dizzy || buff->status() == BuffStatus::Paralysis ||
                 buff->status() == BuffStatus::Freeze;
    if (nochangeState && binds) return;
    buffLists.push_back(buff);
    if (buff->isBad())
        for (auto& skill : Rows<SkillData>(PassiveSkills))
            if (skill->ConditionID == SkillConditionID::中异常状态释放buff && isLucky(float(skill->BuffRatio)))
                addBuffToList(Buff::make(skill->BuffID, skill->BuffRound, 0));
}

void RoleBase::removeBuffFromList(const Shared<Buff>& buff) {
    if (auto found = std::find(buffLists.begin(), buffLists.end(), buff); found != buffLists.end())
        buffLists.erase(found);
}
void RoleBase::endBuff(const Shared<Buff>& buff) {
    Shared<Buff> kept = buff;  // the list may have been its last holder
    kept->BuffRemove(*this);
    removeBuffFromList(kept);
}
void RoleBase::BuffClear() {
    for (auto& buff : std::exchange(buffLists, {})) buff->BuffRemove(*this);
}

// What a state does may end others, or all of them.
void RoleBase::BuffUpdate() {
    constexpr int kNeverTicks = 3;
    for (auto& buff : std::vector(buffLists))
        if (buff->data->Type != kNeverTicks && contains(buffLists, buff) && !buff->BuffTick(*this)) endBuff(buff);
}

// ---- Skills -------------------------------------------------------------------------------------------------------

int RoleBase::findSkill(int skillId) const {
    auto& skills = roleInfo->skills;
    for (size_t i = 0; i < skills.size(); i++)
        if (skills[i].skillId == skillId || contains(skills[i].skillIDs, skillId)) return int(i);
    return -1;
}

bool RoleBase::choseNextSkill() {
    tempSkill =
        filtered(curSkills, [&](int id) { return findSkill(id) >= 0 && roleInfo->skills[findSkill(id)].isReady(); });
    if (tempSkill.empty()) return false;
    size_t drawn = size_t(Random::index(tempSkill.size()));
    if (LevelManger::Instance()->hasScript(*this)) drawn = 0;
    CurSkill = findSkill(tempSkill[drawn]);
    skillRadius = float(skill().skillRadius);
    return true;
}

float RoleBase::firstCooldown(size_t button) const {
    if (!Play::now->isDuel()) return -1;
    return button == 3 ? 10.f : button == 4 ? 15.f : 0.f;
}

static const Skill* variantOf(const RoleInfo& info, const std::vector<int>& ids, int which) {
    if (which < 0 || which >= int(ids.size())) return nullptr;
    for (auto& variant : info.SeveralSkill)
        if (variant.skillId == ids[size_t(which)]) return &variant;
    return nullptr;
}
void RoleBase::changeSkillIndex(int slot) {
    Skill& s = roleInfo->skills.at(size_t(slot));
    float shorter = s.reduceCD;
    if (auto* next = variantOf(*roleInfo, s.skillIDs, s.curSeverlID)) s = Skill(*next);
    s.reduceCD = shorter;
    roleInfo->showMoves();
}
void RoleBase::ChangeToBro(int slot) {
    Skill& s = roleInfo->skills.at(size_t(slot));
    auto* variant = variantOf(*roleInfo, s.skillIDs, s.curBrother);
    if (!variant) return;
    Skill next = *variant;
    next.curBrother = s.curBrother;
    next.curCDtime = s.curCDtime;
    next.skillIDs = s.skillIDs;
    next.reduceCD = s.reduceCD;
    s = std::move(next);
    roleInfo->showMoves();
}
int RoleBase::GetBrotherSkill() const {
    if (!isHero()) return 0;
    for (auto& hero : Play::now->team)
        if (hero && contains(roleInfo->brothers, hero->RoleID)) return indexOf(roleInfo->brothers, hero->RoleID) + 1;
    return 0;
}

// The skills of another form are as good as his own.
Rows<SkillData> RoleBase::skillsOfForm(const HeroData& hero, int form) const {
    auto skins = HeroExceptions::GetRoleSkinList(roleInfo->RoleID);
    if (form >= int(skins.size())) return {};
    auto& heroes = *RoleDataManager::Instance();
    auto other = heroes.CreateRole(skins[size_t(form)], roleInfo->Slv, roleInfo->level);
    if (!other) return {};
    Rows<SkillData> his = heroes.getInitiativeSkill(hero), rows;
    for (auto& row : heroes.getInitiativeSkill(*other)) {
        auto own = cloneOf(row);
        own->Level = rows.size() < his.size() ? std::max(1, his[rows.size()]->Level) : 1;
        rows.push_back(own);
    }
    return rows;
}

void RoleBase::fillVariants() {
    for (Skill& variant : roleInfo->SeveralSkill) {
        if (!variant.skillIDs.empty())
            for (Skill& skill : roleInfo->skills)
                if (skill.skillId == variant.skillIDs[0]) {
                    variant.curSkillLevel = skill.curSkillLevel;
                    break;
                }
        auto row = SkillDataManager::CreateSkill(variant.skillId);
        if (!row) continue;
        row->Level = std::max(1, variant.curSkillLevel);
        variant.fill(*row);
        variant.reduceCD = float(roleInfo->ColdDown) / 100;
        variant.setDamage(roleInfo->attckNum);
    }
}

float RoleBase::shorterByStates() const {
    float sum = 0;
    for (auto& buff : buffLists)
        if (buff->iseffectived) sum += float(buff->data->Cooldown * buff->percentage) / 10000;
    return sum;
}
void RoleBase::setDamages() {
    RoleInfo& r = *roleInfo;
    for (Attack& a : r.attacks) a.damage = r.attckNum;
    for (Attack& a : r.transAttacks) a.damage = r.attckNum;
    for (Skill& s : r.skills) s.setDamage(r.attckNum);
    for (size_t i = 0; i < r.transSkills.size() && i < r.skills.size(); i++)
        r.transSkills[i].damage = r.skills[i].damage;
}

// He looks like the form whose blows and skills he has, and strikes in its colours.
void RoleBase::wearForm() {
    RoleInfo& r = *roleInfo;
    auto skins = HeroExceptions::GetRoleSkinList(r.RoleID);
    if (r.curModel >= int(skins.size()) || !r.figure) return;
    const HeroData& form = *RoleDataManager::FindRoleNotClone(skins[size_t(r.curModel)]);
    FigureLook look = form.look();
    look.scale = r.figure->look().scale;  // a giant stays one
    if (!isHero()) look.colours.back() = r.figure->look().colours.back();  // it tells friend from foe
    r.figure->wear(look);
    std::tie(r.colour, r.accent) = Fighters::effectColours(look);
    r.sign = enumValue<Mark>(form.Sign).value_or(r.sign);
    r.showAs({});
}

// Takes the blows and skills of the model `curModel`, and goes on with what the old one had begun.
void RoleBase::ChangeModel(int, float animatime) {
    RoleInfo& r = *roleInfo;
    size_t blows = r.Zhengluattcks.size() / size_t(std::max(1, r.ModelCount)), model = size_t(r.curModel);
    for (size_t i = 0; i < r.attacks.size() && i + model * blows < r.Zhengluattcks.size(); i++) {
        r.attacks[i] = r.Zhengluattcks[i + model * blows];
        r.attacks[i].damage = r.attckNum;
    }
    for (size_t i = 0; i < r.skills.size() && i + model * RoleInfo::kSkillsOfModel < r.Zhengluskills.size(); i++)
        r.skills[i] = r.Zhengluskills[i + model * RoleInfo::kSkillsOfModel];
    r.showMoves();
    for (auto& buff : std::vector(buffLists))
        if (buff->isPassive) endBuff(buff);
    if (effectPoints.size() > 1) effectPoints.resize(1);
    curSkills.clear();
    HeroRest();

    const Skill& now = skill();
    auto isLeft = [&](auto& point) { return point.animaPoint > animatime; };
    moveMents = filtered(now.moveMents, isLeft);
    damagePoints = filtered(now.damagePoints, isLeft);
    rotationPoints = now.rotationPoints;
    append(effectPoints, filtered(now.effectPoints, isLeft));
    cameraeffectPoints.clear();
    if (PlayerManager::movesCamera(*this)) cameraeffectPoints = filtered(now.cameraEffectPoints, isLeft);
    const bool isScripted = LevelManger::Instance()->hasScript(*this);
    if (isScripted) curSkills.clear();
    else if (curSkills.empty()) curSkills = mapped(r.skills, [](auto& s) { return s.skillId; });  // he only shows them
    NoBuffState = isScripted;
}

void RoleBase::CloneProperty(RoleBase& parent, float database) {
    RoleInfo &r = *roleInfo, &p = *parent.roleInfo;
    if (!r.attacks.empty()) attackRadius = float(r.attacks[0].attackRadius);
    r.walkRadius = p.walkRadius;
    r.runRadius = p.runRadius;
    r.walkSpeed = p.walkSpeed;
    r.runSpeed = p.runSpeed;
    r.AntiCri = p.AntiCri;
    r.AntiPd = p.AntiPd;
    r.AntiIgoD = p.AntiIgoD;
    r.AntiMd = p.AntiMd;
    r.CritChance = p.CritChance;
    r.AntiCriDmg = p.AntiCriDmg;
    r.HitRate = p.HitRate;
    r.IgnoreDefense = p.IgnoreDefense;
    r.attckNum = p.attckNum * database;
    r.ColdDown = std::min(50, p.ColdDown);
    r.selfCritDamge = p.CritDamage;
    if (!p.attacks.empty())
        for (size_t i = 0; i < r.attacks.size(); i++)
            r.attacks[i].damage = p.attacks[i % p.attacks.size()].damage * database;
    if (!p.skills.empty())
        for (size_t i = 0; i < r.skills.size(); i++) {
            const Skill& from = p.skills[i % p.skills.size()];
            Skill& s = r.skills[i];
            s.damage = from.damage * database;
            s.HurtRate = from.HurtRate;
            s.HurtRateAdd = from.HurtRateAdd;
            s.skillType = from.skillType;
            s.skillCD = from.skillCD;
            s.curCDtime = -1;
        }
    curSkills.insert(curSkills.end(), parent.curSkills.begin(), parent.curSkills.end());
    if (r.skills.size() < RoleInfo::kSkillsOfModel) return;
    auto changes = std::find(curSkills.begin(), curSkills.end(), r.skills[RoleInfo::kSkillsOfModel - 1].skillId);
    if (changes != curSkills.end()) curSkills.erase(changes);
}

// ---- The moments of what he does ----------------------------------------------------------------------------------

void RoleBase::clearPoints() {
    moveMents.clear();
    damagePoints.clear();
    effectPoints.clear();
    rotationPoints.clear();
    cameraeffectPoints.clear();
}
void RoleBase::loadPoints(const Timeline& from, int times) {
    append(moveMents, from.moveMents, times);
    append(damagePoints, from.damagePoints, times);
    append(effectPoints, from.effectPoints, times);
    append(rotationPoints, from.rotationPoints);
    roleInfo->showAs(from);
}

void RoleBase::hideShown() {
    for (auto& shown : std::exchange(curEffectPointShow, {}))
        if (shown) shown->hide();
}
void RoleBase::restoreHidden() {
    for (auto& hidden : curDisable)
        if (hidden) hidden->show();
}

void RoleBase::fireEffects(const EffectPoint& point, ObjectRef target) {
    auto pool = ResourcePool::Instance();
    for (const Effect& effect : point.effectIns) {
        ObjectRef pos = effect.pos ? effect.pos : object();
        Vec3 at = (effect.IsLockTarget && target ? target : pos)->worldPosition();
        ObjectRef made = pool->Spawn(effect.effectName, at, pos->worldRotation());
        if (!made) continue;
        roleInfo->shown.paint(made);
        if (effect.Isparent) made->moveUnder(pos);
        if (!effect.isBuffArea) continue;
        if (auto area = made->get<BuffArea>()) area->begin(*this);
        else logError("特效没有添加buffarea脚本 不是buff区域类型");
    }
    for (auto& shown : point.effectShow) {
        if (!shown) continue;
        shown->hide();  // each time it begins anew
        roleInfo->shown.paint(shown);
        shown->show();
        if (point.isAddshow && !contains(curDisable, shown)) curEffectPointShow.push_back(shown);
    }
    for (auto& gone : point.disapear) {
        if (!gone) continue;
        gone->hide();
        if (point.isWinshow) curDisable.push_back(gone);
    }
}

std::vector<ObjectRef> RoleBase::fireBullets(const AnimaPoint& point, const AttackParam& hit,
                                             const std::string& hurtEffect, const Condition& condition) {
    std::vector<ObjectRef> bullets;
    auto fire = [&](ObjectRef from) {
        Vec3 at = point.isLockTarget && opponent() ? opponent()->place() : from->worldPosition();
        ObjectRef made = ResourcePool::Instance()->Spawn(point.bulletName, at, from->worldRotation());
        auto bullet = made ? made->get<ArcherBullet>() : Ref<ArcherBullet>();
        if (!bullet) return;
        bullet->BulletInit(hit, this, hurtEffect, condition, data, false);
        bullets.push_back(made);
    };
    for (auto& muzzle : muzzlesOf(point)) fire(muzzle);
    return bullets;
}

Vec3 RoleBase::pushOf(const AnimaPoint& point, Vec3 target) const {
    if (point.forceToPt)
        return (place() + object()->worldRotation() * point.force - target).normalized() * point.forcePtPower;
    return (target - place()).normalized() * point.force.z + Vec3::up() * point.force.y;
}
bool RoleBase::reaches(Vec3 target, float distance, float reach, float angle) const {
    return distance < reach && angleBetween(object()->forward(), target - place()) < angle;
}

// ---- Motion -------------------------------------------------------------------------------------------------------

void RoleBase::push(Vec3 dir) {
    forceDir = dir.flat();
    curForceZ = forceDir.length();
    curSpeedY = dir.y;
}

void RoleBase::stopBeforeTarget() {
    if (forceDir.z > 0 && opponent() && GetTargetDistance(opponent()) < kArm) curForceZ = 0;
}
void RoleBase::endDash() {
    if (!closeForce && skill().NeedTarget) stopBeforeTarget();
}
void RoleBase::pushOn(bool self) {
    constexpr float kStops = 3;
    if (std::abs(curForceZ) <= kStops) return void(curForceZ = 0);
    float next = curForceZ - (curForceZ > 0 ? 1.f : -1.f) * roleInfo->drag * Clock::delta();
    Vec3 way = forceDir.normalized();
    if (self) way = object()->worldRotation() * way;
    moveControl->move(way * (Clock::delta() * (curForceZ + next) / 2));
    curForceZ = next;
}

void RoleBase::fall() {
    constexpr float kGroundBand = .8f;
    float ground = navY + moveControl->skin, height = place().y;
    if (isGravity) isGround = curSpeedY <= 0 && height < ground + kGroundBand;
    if (isGround && curSpeedY <= 0) {
        curSpeedY = 0;
        return clampToGround();
    }
    float step = 0;
    if (isGravity || (!isHero() && curSpeedY > 0)) {
        nextSpeedY = clamp(curSpeedY - gravity * Clock::delta(), -ConstData::RoleMaxSpeeY, ConstData::RoleMaxSpeeY);
        step = Clock::delta() * (curSpeedY + nextSpeedY) / 2;
    }
    object()->translate({0, step, 0});
    clampToGround();  // a long frame would take him through
    curSpeedY = nextSpeedY;
}

void RoleBase::clampToGround() {
    Vec3 at = place();
    float ground = navY + moveControl->skin;
    if (at.y < ground) object()->setWorldPosition({at.x, ground, at.z});
}

void RoleBase::explodeForce(Vec3 explodePoint, float t, float force) {
    explodePt = explodePoint;
    explodeTime = t;
    explodeZ = force;
}
void RoleBase::explodeMove() {
    if (roleInfo->neverHurt || explodeTime <= 0) return;
    explodeTime -= Clock::delta();
    Vec3 away = place() - explodePt;
    constexpr float kNearest = 1;  // from nearer by he would be thrown for miles, and through walls
    if (float far = away.length(); far > 0)
        moveControl->move(away.flat().normalized() * (explodeZ * Clock::delta() * 20 / std::max(far, kNearest)));
}

float RoleBase::GetTargetDistance(Ref<RoleBase> target) const {
    constexpr float kGone = 1000000, kCrate = 2;
    if (!target || !target->object()->active()) return kGone;
    float radius = target->roleInfo->roleType == EnumRoleType::Box ? kCrate : target->roleInfo->radius();
    return std::max(0.f, distance(place(), target->place()) - roleInfo->radius() - radius);
}
void RoleBase::faceTarget(Ref<RoleBase> target) {
    if (target) object()->faceTo(target->place());
}

Vec3 RoleBase::nearby(int reach) const {
    float x = float(Random::until(-reach, reach)), z = float(Random::until(-reach, reach));
    return place() + Vec3{x, 0, z};
}
void RoleBase::flee() {
    constexpr float kPace = 30;
    constexpr int kReach = 8;
    if (fearChangeTime > 0) fearChangeTime -= Clock::delta();
    else {
        object()->faceTo(areaTarget);
        areaTarget = nearby(kReach);
        fearChangeTime = 1;
    }
    moveControl->move(object()->forward() * (kPace * Clock::delta()));
}

// ---- Looks --------------------------------------------------------------------------------------------------------

void RoleBase::PlayAnimation(const std::string& anima) { animator->play(anima); }
bool RoleBase::hasPlayed(std::string_view state) const {
    return !animator->plays(state) || animator->normalizedTime() > 1;
}

float RoleBase::secondsUntil(float point) const {
    return std::max(0.f, point - animator->normalizedTime()) * animator->length(animator->state());
}

void RoleBase::findBody() {
    ski = filtered(object()->allBelow<Visible>(Hidden::With),
                   [](auto& part) { return bool(part.template as<Figure>()) || part->object()->tag == "Player"; });
    skimat = mapped(ski, [](auto& part) { return part->materials; });
    leaveImagesWhenCharging();
}
// While he charges, "Charge" is shown.
void RoleBase::leaveImagesWhenCharging() {
    constexpr int kPace = 4;
    ObjectRef charge = object()->below("Charge");
    if (!charge || charge->get<BladeControll>()) return;
    auto blade = object()->add<BladeEffect>();
    blade->disable();
    blade->Frame = kPace;
    charge->add<BladeControll>()->blade = blade;
}
void RoleBase::showBody(bool on) {
    for (auto& part : ski)
        if (part) part->enable(on);
}
void RoleBase::cover(const char* material) {
    for (auto& part : ski)
        if (part) part->materials = {findMaterial(material)};
}
void RoleBase::Restmaterial() {
    for (size_t i = 0; i < ski.size(); i++)
        if (ski[i]) ski[i]->materials = skimat[i];
}
// Over whatever he is covered with
void RoleBase::flashUp(float seconds) {
    constexpr Colour kFoe{1, 1, 1, .5f}, kHero{1, .25f, .2f, .5f};  // told apart when they strike each other
    for (auto& part : ski)
        if (part) flashOver(part, isHero() ? kHero : kFoe, seconds);
}

void RoleBase::showHurtEffect(const std::string& name, bool always) {
    playMoment(isHero() ? "hurt" : name);
    auto game = GameManager::Instance();
    constexpr double kGap = .15;  // between two of them, unless the picture is of high quality
    if (name.empty() || game->Quilty == GameQuilty::Low) return;
    if (!always && Clock::now() - preHurtTime <= (game->HightQulity ? 0 : kGap)) return;
    preHurtTime = Clock::now();
    const Vec3 middle = roleInfo->bodyCenter->worldPosition();
    auto eye = Camera::main();
    const Vec3 before = eye ? (eye->object()->worldPosition() - middle).normalized() * roleInfo->radius() : Vec3{};
    if (ObjectRef spark = ResourcePool::Instance()->Spawn(name, middle + before, {}))
        for (auto& particles : spark->allBelow<Particles>(Hidden::With))
            particles->unscaled = true;  // it shines while time stands still for the blow
    // The ground's own colour, a little darker: paint of another looks like mud.
    constexpr Colour kShade{.12f, .08f, .12f, .3f};
    if (auto painter = *DecalPainter::Instance; painter && contains(painter->heavyBlows, name))
        painter->Paint(place() + Vec3{0, 1, 0}, kShade, 1, roleInfo->radius());
}

void RoleBase::showArrival() {
    static const std::string kFlash = "BianShen";
    playMoment(kFlash);
    ObjectRef flash = ResourcePool::Instance()->Spawn(kFlash, place(), object()->worldRotation());
    if (!flash) return;
    roleInfo->shown.paint(flash);
    flash->moveUnder(object());
}

float RoleBase::lifeWith(const Rows<SkillData>& passives) {
    int percent = 100;
    for (auto& skill : passives)
        if (skill->PassiveAttri == MoreLife) percent += skill->PassiveNum;
    return float(percent) / 100;
}
void RoleBase::takePassives() {
    RoleInfo& r = *roleInfo;
    r.HP = r.CurHp = r.HP * lifeWith(PassiveSkills);
    for (auto& skill : PassiveSkills) {
        const float n = float(skill->PassiveNum);
        switch (skill->PassiveAttri) {
            case MoreCrit: r.CritRate += n; break;
            case MoreAttack: r.attckNum *= 1 + n / 100; break;
            case MoreDodge: r.MissRadio += n; break;
            case LessDamage: r.ReduceDmage -= n; break;
            default: break;
        }
    }
}

void RoleBase::wearOwnShape() {
    RoleInfo& r = *roleInfo;
    r.isTrans = false;
    Transtime = 0;
    if (std::exchange(r.restScale, false)) animator->object()->setScale(RoleInfo::kScale);
    if (std::exchange(r.isRestmat, false)) Restmaterial();
}

// Another form lasts its time, but ends only between two blows.
void RoleBase::stepTransformation() {
    RoleInfo& r = *roleInfo;
    if (Transtime <= r.Transtime || !r.isTrans || freezetime || dizzytime || paralysistime || timeStop)
        return void(Transtime += Clock::delta());
    endTransformation();
}
