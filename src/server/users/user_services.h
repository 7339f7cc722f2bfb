#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "platform/core/task.h"
#include "server/cloud/response.h"
#include "server/users/user_requests.h"

/// The public profiles that the cloud functions keep. Replies carry a `UserModels`, or a vector of them.
class IUserServices {
 public:
  virtual ~IUserServices() = default;

  virtual Task<ResponsePtr> CreateUser(UserModels model) = 0;
  virtual Task<ResponsePtr> UpdateUser(UserModels model) = 0;
  /// `DeleteUser` and `GetUserById` never fail, but give `BadResponse`. Nothing is cached, so `force` changes nothing.
  virtual Task<ResponsePtr> DeleteUser(std::string userId) = 0;
  virtual Task<ResponsePtr> GetUserById(std::string userId, bool force) = 0;
  virtual Task<ResponsePtr> GetUserById(int UID, bool force) = 0;
  virtual Task<ResponsePtr> GetUsersByIds(std::vector<std::string> userIds) = 0;
  virtual Task<ResponsePtr> GetUsersByIds(std::vector<int> UIDs) = 0;
  virtual Task<ResponsePtr> BanUser(BanUserRequest banRequest) = 0;
  virtual Task<ResponsePtr> UnBanUser(int UID, std::string userId) = 0;
};

class UserServices : public Object, public IUserServices {
 public:
  Task<ResponsePtr> CreateUser(UserModels model) override;
  Task<ResponsePtr> UpdateUser(UserModels model) override;
  Task<ResponsePtr> DeleteUser(std::string userId) override;
  Task<ResponsePtr> GetUserById(std::string userId, bool force) override;
  Task<ResponsePtr> GetUserById(int UID, bool force) override { return GetUserById(std::to_string(UID), force); }
  Task<ResponsePtr> GetUsersByIds(std::vector<std::string> userIds) override;
  Task<ResponsePtr> GetUsersByIds(std::vector<int> UIDs) override;
  Task<ResponsePtr> BanUser(BanUserRequest banRequest) override;
  Task<ResponsePtr> UnBanUser(int UID, std::string userId) override;

 private:
  /// Equal requests that are made while one is pending share its exchange.
  Task<ResponsePtr> ExecuteRequest(std::string url, std::function<Task<ResponsePtr>()> requestFunc);

  std::map<std::string, Task<ResponsePtr>> pending;  // by address, which names the user
};
