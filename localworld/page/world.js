Module.onRuntimeInitialized = () => _open_world();
