#include "platform/data/fields.h"
#include "platform/input/input.h"
#include "platform/scene/component.h"

/// Shows its object only while the player holds one of these devices: a key's name is of no use to a thumb.
class ForDevices : public Component {
 public:
  void OnCreate() override {
    Input::DeviceChanged().Subscribe(this, &ForDevices::Refresh);
    Refresh();
  }

 private:
  void Refresh() { Owner().SetActive(std::ranges::count(devices, Input::Device()) > 0); }

  std::vector<InputDevice> devices;
  FIELDS(ForDevices, devices)
};

REGISTER_COMPONENT(ForDevices)
