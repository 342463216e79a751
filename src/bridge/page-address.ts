/** Chromium loads no page from a scheme of our own, so the host serves it over loopback under this fixed name. */
export const pageOrigin = "http://app.vemble.localhost";
