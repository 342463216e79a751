/** Chromium loads no page from a scheme of our own, so the host serves it over loopback under this fixed name. */
export const pageOrigin = "http://app.vemble.localhost";

/**
 * The same server under a second name, where the host passes calls on to the Plimsa service. A browser holds few
 * connections to one name: under the page's own, a service that hangs would hold up saving.
 */
export const serviceOrigin = "http://plimsa.vemble.localhost";
