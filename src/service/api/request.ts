import { createEmitter } from "../../base/emitter.ts";
import { errorText, wasStopped } from "../../base/error-text.ts";
import { desktop, isDesktopHost } from "../../bridge/desktop.ts";
import { serviceOrigin } from "../../bridge/page-address.ts";

export const plimsaApiBase = "/api/plimsa";

/** Is there a service? Without one, everything that needs it is absent. */
export const hasService = (): boolean => desktop().account !== undefined;

/**
 * The address of a path that the service named. What it names elsewhere stays out: whoever keeps that place would
 * learn who looks at it.
 */
export function serviceURL(path: string | undefined): string {
  if (!path?.startsWith(`${plimsaApiBase}/`)) return "";
  return (isDesktopHost() ? serviceOrigin : "") + path;
}

/** A failure that the service, or the host in its place, has answered with. Its message is for the user. */
export class PlimsaApiError extends Error {
  override name = "PlimsaApiError";
  readonly status: number;
  readonly code?: string;

  constructor(message: string, status: number, code?: string) {
    super(message);
    this.status = status;
    if (code !== undefined) this.code = code;
  }
}

/** What went wrong, for the user */
export interface Failure {
  readonly text: string;
  /** Signing in helps. */
  readonly signedOut: boolean;
}

export const failureOf = (error: unknown, fallback: string): Failure => ({
  text: errorText(error, fallback),
  signedOut: error instanceof PlimsaApiError && error.status === 401,
});

/** A call was answered with 401: nobody is signed in any more. */
export const sessionEnded = createEmitter<[]>();

interface ErrorBody {
  readonly message?: string;
  readonly error?: string;
}

/** What the browser says of a connection that is cut, such as "Failed to fetch", helps nobody. */
function cutOff(error: unknown): never {
  if (wasStopped(error)) throw error;
  throw new PlimsaApiError("Plimsa can't be reached just now.", 0, "offline");
}

const notUnderstood = "Plimsa could not complete that request.";

/** The answer, whatever its status. Cookies are the host's business. */
async function send(path: string, options: RequestInit): Promise<Response> {
  const address = serviceURL(plimsaApiBase + path);
  const answer = await fetch(address, { credentials: "include", ...options }).catch(cutOff);
  if (answer.status === 401) sessionEnded.emit();
  return answer;
}

const errorBody = async (answer: Response): Promise<ErrorBody> =>
  ((await answer.json().catch(() => null)) ?? {}) as ErrorBody;

/** Sends one request and gives the answer's JSON, or nothing for 204. */
export async function apiRequest<Answer = void>(path: string, options: RequestInit = {}): Promise<Answer> {
  const { method = "GET", body } = options;
  const headers = new Headers(options.headers);
  if (body && !headers.has("content-type")) headers.set("content-type", "application/json");
  headers.set("x-plimsa-client", "web");
  const answer = await send(path, { ...options, method, headers, cache: "no-store" });
  if (!answer.ok) {
    const { message, error } = await errorBody(answer);
    const text = message ?? error ?? notUnderstood;
    throw new PlimsaApiError(text, answer.status, error);
  }
  if (answer.status === 204) return undefined as Answer;
  const text = await answer.text().catch(cutOff);
  try {
    return JSON.parse(text) as Answer;
  } catch {
    // Somebody on the way has answered, such as the sign-in page of a hotel's network.
    throw new PlimsaApiError(notUnderstood, answer.status);
  }
}

/** A file of the service's, to its end */
export const wholeFile = (answer: Response): Promise<Blob> => answer.blob().catch(cutOff);

/** A picture that lies on the service; the address comes from `serviceURL`. */
export async function fetchPicture(
  address: string,
  failure = "That picture couldn't be fetched.",
): Promise<Blob> {
  const answer = address ? await fetch(address, { credentials: "include" }).catch(() => null) : null;
  if (!answer?.ok) throw new PlimsaApiError(failure, answer?.status ?? 0);
  return wholeFile(answer);
}

interface RawRequest extends RequestInit {
  /** What is said when the service gives no reason */
  readonly failure: string;
}

/** Sends or receives what isn't JSON. */
export async function rawRequest(path: string, { failure, ...options }: RawRequest): Promise<Response> {
  const answer = await send(path, options);
  if (answer.ok) return answer;
  const { message, error } = await errorBody(answer);
  throw new PlimsaApiError(message ?? failure, answer.status, error);
}
