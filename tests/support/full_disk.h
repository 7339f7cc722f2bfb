#pragma once

#include <signal.h>
#include <sys/resource.h>

/// While it lives, no file can grow beyond a few bytes.
class FullDisk {
 public:
  FullDisk() : handler(signal(SIGXFSZ, SIG_IGN)) {
    getrlimit(RLIMIT_FSIZE, &before);
    const rlimit tiny{8, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &tiny);
  }
  ~FullDisk() {
    setrlimit(RLIMIT_FSIZE, &before);
    signal(SIGXFSZ, handler);
  }

 private:
  sighandler_t handler;
  rlimit before{};
};
