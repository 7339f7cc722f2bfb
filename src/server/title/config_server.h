#pragma once

#include <functional>
#include <memory>
#include <string>

#include "platform/core/task.h"
#include "platform/services/game_backend_models.h"
#include "server/cloud/response.h"

/// Reads the document under one key of the title data. Once loaded, it stays as it is for the rest of the run.
class BaseConfigServer : public Object {
 public:
  virtual std::string GetKey() const { return {}; }
  std::string Key() const { return GetKey(); }
  bool IsLoadSucced() const { return isLoadSuccessed; }
  void SetDataPlayfab(std::shared_ptr<const TitleData> data) { PlayfabTitleDatas = std::move(data); }

  /// Parses what it has been handed. A failure is logged.
  void Preload();
  /// Like `Preload`, but it first has the title data fetched. Gives `GoodResponse` once loaded.
  Task<ResponsePtr> LoadData();

  /// Starts whatever it finds missing, as does `IsClientLoggedIn`, so ask again later.
  static bool IsInitService(bool showNoti);
  static bool IsClientLoggedIn();

  std::function<void()> LoadSucceed;

 protected:
  virtual void LoadCompleteData() {}

 private:
  virtual void Read(const Json& document) = 0;
  void Parse();

  bool isLoadSuccessed = false;
  std::shared_ptr<const TitleData> PlayfabTitleDatas = std::make_shared<TitleData>();
};

template <class T>
class ConfigServer : public BaseConfigServer {
 public:
  /// Null until loaded.
  const std::shared_ptr<T>& GetData() const { return _data; }

 private:
  void Read(const Json& document) override { _data = std::make_shared<T>(FromJson<T>(document)); }

  std::shared_ptr<T> _data;
};

/// Logs why title data could not be had. The game goes on without the events, so it is no error.
void LogTitleDataProblem(std::string_view message);
