#pragma once
// `--panel NAME` opens one screen at once, over the hub, so that it can be looked at.

bool previewPanel();  // false: the option isn't given
