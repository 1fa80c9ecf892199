#include "engine/app/app.h"
#include "engine/core/scene.h"

int main(int count, char** words) {
    return runApp(count, words, [] { loadScene("workbench"); });
}
