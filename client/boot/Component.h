#pragma once
#include "client/core/helpers/NamedValues.h"

namespace zantalia {

class WorldClientInterface;

// What a feature module can be. A module without any of these is only made.
class IComponent {
public:
    virtual ~IComponent() = default;
    virtual bool initComponent() = 0;  // true when started
};

class IComponentParams {
public:
    virtual ~IComponentParams() = default;
    virtual bool initComponent(const Ref<NamedValues>& params) = 0;  // true when accepted
};

// The module that holds the shell: after another sign-in it starts a new one with the same launch parameters.
class IShellPreloader {
public:
    virtual ~IShellPreloader() = default;
    virtual void restart() = 0;
};

// The room calls it on every add-on and placed object that has it, perhaps more than once.
class IWorldClientInit {
public:
    virtual ~IWorldClientInit() = default;
    virtual void worldClientInit(const Ref<WorldClientInterface>& wci) = 0;
};

}  // namespace zantalia
