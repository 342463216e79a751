import { errorText } from "../base/error-text.ts";
import { within } from "../base/patience.ts";
import { createStore } from "../base/store.ts";
import { readStoredJson, writeStoredJson } from "../base/stored-json.ts";
import { desktop } from "../bridge/desktop.ts";
import { plimsaApi } from "./api/plimsa-api.ts";
import type { SharingAllowance } from "./api/records.ts";
import { hasService, PlimsaApiError, sessionEnded } from "./api/request.ts";

export interface AccountState {
  readonly signedIn: boolean;
  readonly handle: string | null;
  readonly name: string | null;
  /** The last check couldn't reach the service. */
  readonly offline: boolean;
  /** Null until the service has told it */
  readonly commons: SharingAllowance | null;
}

interface AccountCache {
  readonly handle: string | null;
  readonly name: string | null;
  /** Milliseconds since 1970 */
  readonly at: number;
}

const cacheKey = "vemble-desktop-access-v1";
const signedOut: AccountState = { signedIn: false, handle: null, name: null, offline: false, commons: null };

/** Who is signed in, known from the last time until the service has answered */
export const account = createStore<AccountState>(accountAtStart());

function accountAtStart(): AccountState {
  const known = readStoredJson<AccountCache | null>(cacheKey, null);
  return known ? { ...signedOut, signedIn: true, handle: known.handle, name: known.name } : signedOut;
}

function leave(): void {
  writeStoredJson(cacheKey, null);
  account.set(signedOut);
}

/** Of several checks under way only the newest counts. */
let checks = 0;

export async function checkAccount(): Promise<void> {
  const check = ++checks;
  const isNewest = () => check === checks;
  const signedIn = await desktop()
    .account?.signedIn()
    .catch(() => false);
  if (!isNewest()) return;
  if (!signedIn) return leave();
  try {
    const { profile, commons = null } = await plimsaApi.me();
    if (!isNewest()) return;
    const { handle = null, displayName: name = null } = profile ?? {};
    writeStoredJson(cacheKey, { handle, name, at: Date.now() } satisfies AccountCache);
    account.set({ signedIn: true, handle, name, offline: false, commons });
  } catch (error) {
    if (!isNewest()) return;
    const refused = error instanceof PlimsaApiError && [401, 403].includes(error.status);
    if (refused) leave();
    else account.patch({ signedIn: true, offline: true });
  }
}

/** The connection may be back, which nobody tells reliably: worth asking whenever somebody wants to know. */
export async function checkIfOffline(): Promise<void> {
  if (account.get().offline) await checkAccount();
}

/** Milliseconds after which somebody would press again */
const unheard = 1000;

/** Opens the service's own sign-in page; the host tells when somebody has signed in there. */
export function signIn(notify: (text: string) => void): void {
  const host = desktop().account;
  if (!host) return;
  const slow = setTimeout(() => notify("Waiting for Plimsa's sign-in page…"), unheard);
  host
    .signIn()
    .finally(() => clearTimeout(slow))
    .then(
      () => notify("Sign in with your Plimsa email in the window that opened."),
      (error) => notify(errorText(error, "The sign-in window couldn't be opened.")),
    );
}

/** Milliseconds that the service has to end the session; this computer forgets it either way. */
const farewell = 3000;

export async function signOut(): Promise<void> {
  await within(farewell, plimsaApi.signOut(), undefined).catch(() => undefined);
  await desktop().account?.signOut();
  checks += 1;
  leave();
}

/** Follows the account for as long as the page lives. */
export function followAccount(): void {
  if (!hasService()) return;
  void checkAccount();
  desktop().onAccountChanged?.(() => void checkAccount());
  sessionEnded.on(leave);
  window.addEventListener("online", () => void checkIfOffline());
}
