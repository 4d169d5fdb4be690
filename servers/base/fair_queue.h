// Slow work for clients, done one by one in the background. Addresses take turns, so that somebody who requests a lot
// at once doesn't keep the others waiting.
#pragma once
#include <deque>
#include <functional>
#include <map>
#include <utility>

#include "servers/base/network.h"

namespace servers {

class FairQueue {
 public:
  explicit FairQueue(Network& network) : network(network) {}

  // See Network::RunInBackground.
  template <class Work, class Then>
  void Add(uint32_t address, Work work, Then then) {
    waiting[address].push_back([this, work = std::move(work), then = std::move(then)] {
      network.RunInBackground(work, [this, then](auto result) {
        StartNext();
        then(std::move(result));
      });
    });
    if (!isBusy) StartNext();
  }

 private:
  void StartNext() {
    isBusy = !waiting.empty();
    if (!isBusy) return;
    auto next = waiting.upper_bound(lastAddress);
    if (next == waiting.end()) next = waiting.begin();
    lastAddress = next->first;
    const std::function<void()> start = std::move(next->second.front());
    next->second.pop_front();
    if (next->second.empty()) waiting.erase(next);
    start();
  }

  Network& network;
  std::map<uint32_t, std::deque<std::function<void()>>> waiting;  // by address; never empty deques
  uint32_t lastAddress = 0;
  bool isBusy = false;
};

}  // namespace servers
