#pragma once
#include "engine/ui/widgets.h"
#include "game/common/data/singleton.h"
#include "game/common/platform/account_service.h"
#include "game/common/platform/phone_window.h"

// Accounts for machines without any. A window asks which account to use, and it stays signed in until it is signed out.
struct SimulatedAccounts : MonoSingleTon<SimulatedAccounts> {
  struct Service : AccountService {
    const char *name, *setting;
    int title;
    Service(const char* name, const char* setting, int title) : name(name), setting(setting), title(title) {}
    AsyncResult<Answer> SignIn(const Proof& proof) override;
    std::string SignedInAs() const override;
    void SignOut() override;
    void SetName(const std::string&) override;
    void Activate() override;
  };

 private:
  using Answer = AccountService::Answer;
  Routine SignIn(Service* service, AccountService::Proof proof, AsyncResult<Answer> answer);
  RoutineOf<Answer> AskPlayer(Service* service, std::string proposed);
  RoutineHandle asking;
};

// Asks which account to use.
struct AccountWindow : PhoneWindow {
  Ref<Label> title;
  Ref<InputField> account;
};
