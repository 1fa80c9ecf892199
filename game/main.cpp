/*
 * Starts the app with two ways to open: the login scene, unless previewPanel returns true, and the
 * scene named inUse.
 */
#include "engine/app/app.h"
#include "engine/core/scene.h"
#include "game/flow/panel_preview.h"

int main(int count, char** words) {
    return runApp(count, words,
                  {
                      .open =
                          [] {
                              if (!previewPanel()) loadScene("login");
                          },
                      .openInUse = [] { loadScene("inUse"); },
                  });
}
