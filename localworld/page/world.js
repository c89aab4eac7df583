Module.onRuntimeInitialized = () => _open_world();
Shipped.begin = async () => {};  // all of that is in this program's own package
