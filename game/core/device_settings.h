#pragma once
// What belongs to this device, whoever plays on it: `settings()` are those of who is logged in.
class SettingsStore;

SettingsStore& deviceSettings();
