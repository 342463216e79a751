/** Whether workers can see the same memory as the page. Some browsers grant it to isolated pages alone. */
export const sharesMemory = "SharedArrayBuffer" in globalThis;
