/** The page's logical address; files and media of the studio are named under it. */
export const appScheme = "vemble://app/";

/** Chromium loads no page from a scheme of our own, so the host serves it over loopback under this fixed name. */
export const pageOrigin = "http://app.vemble.localhost";

/** Where an address of the application scheme is really served; other addresses stay as they are. */
export function servedAddress(address: string): string {
  return address.startsWith(appScheme) ? `${pageOrigin}/${address.slice(appScheme.length)}` : address;
}
