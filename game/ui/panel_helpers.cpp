// What panels use to fill themselves: cells, stars, models, tabs.
#include <algorithm>

#include "engine/core/template.h"
#include "engine/screen/input.h"
#include "engine/screen/layout.h"
#include "engine/screen/widget.h"
#include "game/core/mdebug.h"
#include "game/ui/base_panel.h"

static int rowsOf(int count, int rowLength) { return rowLength > 0 ? (count + rowLength - 1) / rowLength : 0; }

// Parents that are sized by their content look after themselves.
static void fitParent(ObjectRef parent, int rowLength) {
    int count = parent->childCount();
    Vec2 size = parent->size();
    if (auto grid = parent->get<Grid>()) {
        Vec2 pitch = grid->cellSize + grid->gap;
        size = {rowLength * pitch.x, pitch.y * rowsOf(count, rowLength)};
    } else if (auto column = parent->get<Column>()) size.y = column->spacing * count;
    else if (auto row = parent->get<Row>()) size.x = row->spacing * count;
    else return;
    if (parent->sizingX() != Sizing::Fixed) size.x = parent->size().x;
    if (parent->sizingY() != Sizing::Fixed) size.y = parent->size().y;
    parent->setSize(size);
}

void AnyPanel::CreatBackpackCell(ObjectRef cell, ObjectRef parent, int begin, int count, int rowLength,
                                 Action<ObjectRef> each, const std::string& prefix) {
    if (int left = rowLength > 0 ? (begin + count) % rowLength : 0) count += rowLength - left;
    for (int i = begin; i < begin + count; i++) {
        ObjectRef made = copyOf(
            cell, {.parent = parent, .name = prefix + std::to_string(i), .position = Vec3(), .before = [](Object& o) {
                       o.setScale(1);
                       o.show();
                   }});
        each(made);
    }
    fitParent(parent, rowLength);
}

size_t AnyPanel::trimCells(ObjectRef parent, int needed, int rowLength, int defaultRows) {
    auto cells = parent->children();
    if (int(cells.size()) <= needed) return cells.size();
    size_t keep = std::max(rowsOf(needed, rowLength), defaultRows) * rowLength;
    for (size_t i = keep; i < cells.size(); i++) cells[i]->destroyNow();
    fitParent(parent, rowLength);
    return parent->childCount();
}

void AnyPanel::SetShowStar(const std::vector<ObjectRef>& stars, int count) {
    if (int(stars.size()) < count) return MDebug::Log("参数错误");
    for (int i = 0; i < int(stars.size()); i++) stars[i]->setActive(i < count);
}
void AnyPanel::SetShowStar(ObjectRef parent, int count) { SetShowStar(parent->children(), count); }

void AnyPanel::putModel(ObjectRef parent, ObjectRef model, bool atOnce) {
    if (!model) return MDebug::LogError("模型是空！");
    ObjectRef old = parent->child(0);
    if (old && old->name() == model->name()) {
        old->show();
        return MDebug::Log("模型一致");
    }
    if (old && atOnce) old->destroyNow();
    else if (old) old->destroy();
    copyOf(model, {.parent = parent, .position = Vec3(), .before = [](Object& o) { o.show(); }});
}
void AnyPanel::SetModel(ObjectRef parent, ObjectRef model) { putModel(parent, model, true); }
void AnyPanel::SetModelNotImmediate(ObjectRef parent, ObjectRef model) { putModel(parent, model, false); }

void AnyPanel::RotateModelParent(ObjectRef stand) {
    float axis = Pointer::movement().x / 20;
    stand->setWorldRotation(Quat::euler({0, axis * -8, 0}) * stand->worldRotation());
}

void AnyPanel::DealSelect(Ref<Image> image, const std::vector<Sprite>& sprites) {
    image->sprite = image->sprite == sprites.at(5) ? sprites[3] : sprites[5];
}

void AnyPanel::SetSprite(Sprite normal, Sprite highlit, Ref<Image> clicked, Ref<Image>& current) {
    if (clicked == current) return;
    clicked->sprite = highlit;
    if (current) current->sprite = normal;
    current = clicked;
}

void AnyPanel::SetPanelLayer(int order) {
    auto canvas = getOrAdd<Canvas>();
    canvas->panel = true;
    canvas->order = order;
}

Routine AnyPanel::runLater(float time, Action<> action) {
    co_await seconds(time);
    action();
}
void AnyPanel::DelayAction(float time, Action<> action) { start(runLater(time, std::move(action))); }

void AnyPanel::BaseDebug(std::string text) { MDebug::Log(text); }
