#include "game/stages/dialogue_data.h"

DESCRIBE_TYPE(DialogueData, fields(ID, MapChapter, Icon, Describe, Point, Position, Model))
