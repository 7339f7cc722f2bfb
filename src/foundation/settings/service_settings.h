#pragma once

#include <memory>
#include <string>

#include "platform/assets/assets.h"
#include "platform/core/global.h"
#include "platform/core/log.h"

/// The fixed settings of one service, shipped as a data asset that is named after its class.
class ServiceSettings {
 public:
  /// Where the authoring tools file such assets. The game itself finds them by name alone.
  static constexpr char SettingsPath[] = "Assets/Plugins/Harrow/Settings";

  virtual ~ServiceSettings() = default;

  virtual bool IsEditorOnly() const { return false; }
  virtual std::string PackageName() const = 0;
  virtual std::string SettingsFolderPath() const;
  virtual std::string SettingsFileName() const;
  virtual std::string SettingsFilePath() const;
  /// Runs once the settings are loaded or made, before they are handed out.
  virtual void Init() {}

 protected:
  /// True if there is an asset of this name that does not declare itself as another class.
  static bool HasAsset(const std::string& className);
};

/// Gives the settings class T its one instance. Changes to it last for the run and are never saved.
template <class T>
class ServiceSettingsSingleton : public ServiceSettings {
 public:
  /// Without an asset, it has the defaults of the class.
  static T& Instance() {
    auto& instance = Global<Holder>()._instance;
    if (!instance) {
      const std::string name = TypeName(typeid(T));
      instance = HasAsset(name) ? Assets::Load<T>(name) : std::make_shared<T>();
      instance->Init();
    }
    return *instance;
  }

  /// The running game never writes its assets.
  void Save() const {}
  static void SaveToAssetDatabase(const T& asset) {}

 private:
  struct Holder {
    std::shared_ptr<T> _instance;
  };
};
