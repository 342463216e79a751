// The first file of all: Node reads this setting before it loads its first module. Calls to a disk that hangs keep
// their thread, and with the usual four the studio would stand still after four of them.
process.env.UV_THREADPOOL_SIZE ??= "64";
void import("./start.mjs");
