/*
 * Turns calls into HTTP requests to the service. JSON goes through `apiRequest` and files through
 * `rawRequest`, which both put `plimsaApiBase` before the path themselves; the members that give
 * an address add it on their own and send nothing. Several answers pass through a reader from
 * `answers.ts` before the caller gets them. A post takes calls in order: `createPost` gives the
 * id, `uploadPostMedia` sends each picture under it, and `publishPost` comes last. The members
 * written out here keep no state between calls.
 */
import type { LicenceCode } from "../../design/records/index.ts";
import { readCommons, readCommonsItem, readPhotos, readProfile, readShelf } from "./answers.ts";
import { otherMembers } from "./other-members.ts";
import type { CommonsPublish, CommonsQuery, PostDraft } from "./records.ts";
import { apiRequest, plimsaApiBase, rawRequest, serviceURL, wholeFile } from "./request.ts";
import { shrinkImageForUpload } from "./upload-pictures.ts";

/**
 * Keeps an id or handle within one segment of the path: "a/b" becomes "a%2Fb" and can't reach
 * another endpoint.
 */
const part = encodeURIComponent;
const json = (value: unknown) => JSON.stringify(value);

interface PhotoQuery {
  readonly type: string;
  readonly q?: string;
  readonly page?: number;
  readonly perPage?: number;
  readonly signal?: AbortSignal;
}

/** A member for each endpoint of the service. Those that the studio calls stand here. */
export const plimsaApi = {
  ...otherMembers,

  me: () => apiRequest<unknown>("/me").then(readProfile),
  signOut: () => apiRequest("/auth/session", { method: "DELETE" }),

  vemblePexels({ type, q, page = 1, perPage = 24, signal }: PhotoQuery) {
    const query = new URLSearchParams({ type, page: String(page), perPage: String(perPage) });
    if (q) query.set("q", q);
    return apiRequest<unknown>(`/vemble/pexels?${query}`, { signal }).then(readPhotos);
  },

  vembleCommons({ held, q, kind, licence, creator, mine, cursor, signal }: CommonsQuery = {}) {
    // Flags travel as "1" or not at all. The loop below drops whatever is falsy, so { held: false,
    // mine: true, q: "" } asks for `mine=1` alone.
    const given = { held: held && "1", q, kind, licence, creator, mine: mine && "1", cursor };
    const query = new URLSearchParams();
    for (const [key, value] of Object.entries(given)) if (value) query.set(key, value);
    return apiRequest<unknown>(`/vemble/commons?${query}`, { signal }).then(readCommons);
  },
  publishVembleCommons: (payload: CommonsPublish) =>
    apiRequest<unknown>("/vemble/commons", { method: "POST", body: json(payload) }),
  updateVembleCommons: (
    id: string,
    patch: { readonly licence: LicenceCode } | { readonly hidden: boolean },
  ) =>
    apiRequest<unknown>(`/vemble/commons/${part(id)}`, { method: "PATCH", body: json(patch) }).then(
      readCommonsItem,
    ),
  deleteVembleCommons: (id: string) =>
    apiRequest<unknown>(`/vemble/commons/${part(id)}`, { method: "DELETE" }),
  reportVembleCommons: (id: string, report: { readonly reason: string; readonly note: string }) =>
    apiRequest<unknown>(`/vemble/commons/${part(id)}/report`, { method: "POST", body: json(report) }),
  /** Its answer isn't read, nor the reason of a failure. */
  async moderateVembleCommons(id: string, action: "restore" | "remove" | "hold"): Promise<void> {
    const path = `/vemble/commons/${part(id)}/moderate`;
    await apiRequest(path, { method: "POST", body: json({ action }) }).catch(() => {
      throw new Error("Moderation failed.");
    });
  },
  /** For pictures of the page; they need `crossOrigin="use-credentials"`. */
  vembleCommonsPreviewURL: (id: string) => serviceURL(`${plimsaApiBase}/vemble/commons/${part(id)}/preview`),
  // The answer is a file, so `apiRequest`, which parses JSON, can't fetch it. The promise settles
  // once the whole body has arrived.
  vembleCommonsFile: (id: string) =>
    rawRequest(`/vemble/commons/${part(id)}/file?use=1`, {
      failure: "That shared art could not be opened.",
    }).then(wholeFile),

  profileLibrary: (handle: string) =>
    apiRequest<unknown>(`/plimsa/profile/${part(handle)}/library`).then(readShelf),
  // A version of 0 counts as none. With 3 the address ends in `?v=3`, so a new version is a new
  // address to the browser's cache.
  libraryCoverURL: (bookID: string, version?: number) =>
    serviceURL(`${plimsaApiBase}/sync/books/${part(bookID)}/cover${version ? `?v=${version}` : ""}`),

  createPost: (draft: PostDraft) =>
    apiRequest<{ readonly id: string; readonly status: string }>("/plimsa/posts", {
      method: "POST",
      body: json(draft),
    }),
  async uploadPostMedia(
    postID: string,
    file: File,
    index = 0,
    size?: { readonly width: number; readonly height: number },
    glimmet = false,
  ): Promise<void> {
    // Shrinking may change the type, say from PNG to WebP, so the header below is read from `body`
    // and not from `file`.
    const body = file.type.startsWith("image/") ? await shrinkImageForUpload(file) : file;
    await rawRequest(`/plimsa/posts/${part(postID)}/media/${index}`, {
      method: "PUT",
      body,
      cache: "no-store",
      headers: {
        "content-type": body.type,
        "x-plimsa-client": "web",
        ...(size && { "x-media-width": String(size.width), "x-media-height": String(size.height) }),
        ...(glimmet && { "x-glimmet-media": "1" }),
      },
      failure: "That photo could not be uploaded.",
    });
  },
  // Without `scheduledAt` the body is `{}`, and a timezone given alone is dropped.
  publishPost: (postID: string, scheduledAt?: string, timezone?: string) =>
    apiRequest<unknown>(`/plimsa/posts/${part(postID)}/publish`, {
      method: "POST",
      body: json(scheduledAt ? { scheduledAt, timezone } : {}),
    }),
};
