/*
 * Builds one object of client functions for the service's endpoints, from two sources. `memberOf`
 * turns each row of a table into a function that fills the gaps in the path and sends the next
 * argument as query or JSON body through `apiRequest`. Requests with files, headers or fixed
 * bodies, and plain addresses, are written out by hand; the uploads among them share `put`, which
 * goes through `rawRequest`. Both sets are spread together at the end, where a handwritten member
 * would replace a table row of the same name.
 */
import { apiRequest, plimsaApiBase, rawRequest, serviceURL } from "./request.ts";
import { shrinkImageForUpload } from "./upload-pictures.ts";

/**
 * Endpoints that the studio itself doesn't call, by area: a method and a path. Each {} takes an argument; the one that
 * follows is the query of a GET, else the body as JSON.
 */
const areas = {
  "/auth": {
    createQrChallenge: "POST /qr",
    pollQrChallenge: "GET /qr/{}",
    createPhoneLink: "POST /phone-links",
    previewPhoneLink: "GET /phone-links/{}",
    redeemPhoneLink: "POST /phone-links/{}/redeem",
    installSession: "POST /session",
    installFirebaseSession: "POST /session/firebase",
  },
  "/account": { deleteAccount: "DELETE " },
  "/profiles": { updateAccountProfile: "PATCH /me" },
  "/me": { removeAvatar: "DELETE /avatar" },
  "/vemble/designs": {
    vembleDesigns: "GET ",
    createVembleDesign: "POST ",
    updateVembleDesign: "PATCH /{}",
    deleteVembleDesign: "DELETE /{}",
  },
  "/rooms": {
    rooms: "GET ",
    createRoom: "POST ",
    roomInvite: "GET /invites/{}",
    enterRoom: "POST /{}/enter",
    roomCalls: "GET /{}/calls",
    roomPresence: "POST /{}/presence",
    roomMessage: "POST /{}/messages",
    leaveRoom: "POST /{}/leave",
    updateRoom: "PATCH /{}",
    removeFromRoom: "DELETE /{}/members/{}",
    endRoom: "POST /{}/end",
  },
  "/writing": {
    writingSprint: "GET /sprint",
    logWritingSprint: "POST /sprint/log",
    joinWritingSprint: "POST /sprint/join",
    logWords: "POST /words",
    writingTeams: "GET /teams",
    writingTeamBoard: "GET /teams/{}/board",
    createWritingTeam: "POST /teams",
    joinWritingTeam: "POST /teams/join",
    leaveWritingTeam: "POST /teams/{}/leave",
    updateWritingTeam: "PATCH /teams/{}",
    removeWritingTeamMember: "DELETE /teams/{}/members/{}",
    setWritingTeamCaptain: "POST /teams/{}/captain",
  },
  "/creator": { formsCredentials: "GET /forms/credentials" },
  "/newsletters": {
    newsletterStatus: "GET /status",
    newsletterDashboard: "GET /dashboard",
    saveNewsletterPublication: "PUT /publication",
    newsletterSubscribers: "GET /subscribers",
    addNewsletterSubscriber: "POST /subscribers",
    removeNewsletterSubscriber: "DELETE /subscribers/{}",
    newsletterCampaigns: "GET /campaigns",
    createNewsletterCampaign: "POST /campaigns",
    updateNewsletterCampaign: "PATCH /campaigns/{}",
    deleteNewsletterCampaign: "DELETE /campaigns/{}",
  },
  "/arcs": {
    arcDiscover: "GET /discover",
    arcCampaign: "GET /campaigns/{}",
    arcSaveCampaign: "POST /campaigns/{}/save",
    arcApply: "POST /campaigns/{}/apply",
    myArcs: "GET /mine",
    arcProgress: "POST /entitlements/{}/progress",
    arcReview: "POST /entitlements/{}/review",
    arcSendToReader: "POST /entitlements/{}/send",
    arcJourney: "GET /entitlements/{}/journey",
    arcRelease: "POST /entitlements/{}/release",
    respondArcWaitlistOffer: "POST /waitlist/{}",
    arcReviewWorkspace: "GET /entitlements/{}/review",
    arcReviewDestination: "POST /entitlements/{}/destinations",
    arcPreferences: "GET /preferences",
    saveArcPreferences: "PUT /preferences",
    arcCalendar: "GET /calendar",
    arcShipping: "PUT /entitlements/{}/shipping",
    arcLounge: "GET /campaigns/{}/lounge",
    arcLoungePost: "POST /campaigns/{}/lounge",
    arcReaderPatreonConnectURL: "POST /patreon/connect",
    arcReaderEligibility: "GET /campaigns/{}/eligibility",
  },
  "/arcs/studio": {
    arcDashboard: "GET /dashboard",
    arcCreateCampaign: "POST /campaigns",
    arcStudioCampaign: "GET /campaigns/{}",
    arcUpdateCampaign: "PATCH /campaigns/{}",
    arcDeleteCampaign: "DELETE /campaigns/{}",
    arcSaveFormat: "POST /campaigns/{}/formats",
    arcDeleteFormat: "DELETE /campaigns/{}/formats/{}",
    arcPublish: "POST /campaigns/{}/publish",
    arcUnpublish: "POST /campaigns/{}/unpublish",
    arcApplications: "GET /campaigns/{}/applications",
    arcDecide: "POST /applications/{}/decision",
    arcApplicationNotes: "GET /applications/{}/notes",
    addArcApplicationNote: "POST /applications/{}/notes",
    arcPreflight: "GET /campaigns/{}/preflight",
    arcWorkspace: "GET /workspace",
    saveArcWorkspace: "PUT /workspace",
    arcCollaborators: "GET /campaigns/{}/collaborators",
    addArcCollaborator: "POST /campaigns/{}/collaborators",
    removeArcCollaborator: "DELETE /campaigns/{}/collaborators/{}",
    arcExceptions: "GET /campaigns/{}/exceptions",
    retryArcException: "POST /exceptions/{}/retry",
    arcFulfilment: "GET /campaigns/{}/fulfilment",
    arcUpdateAllocation: "PATCH /allocations/{}",
    arcRemoveMoodImage: "DELETE /campaigns/{}/mood",
    arcDistribution: "GET /campaigns/{}/distribution",
    arcDistribute: "POST /campaigns/{}/distribution",
    arcAuthorReviews: "GET /campaigns/{}/reviews",
    arcVetoReader: "POST /readers/{}/veto",
    arcTeams: "GET /teams",
    arcCreateTeam: "POST /teams",
    arcAddTeamMember: "POST /teams/{}/members",
    arcRemoveTeamMember: "DELETE /teams/{}/members/{}",
    arcDeliverToTeam: "POST /campaigns/{}/teams/{}/deliver",
  },
  "/arcs/integrations": {
    arcIntegrationStatus: "GET ",
    arcConnectPayhip: "POST /payhip",
    arcTestPayhip: "POST /payhip/test",
    arcPayhipMappings: "GET /payhip/mappings",
    arcCreatePayhipMapping: "POST /payhip/mappings",
    arcUpdatePayhipMapping: "PATCH /payhip/mappings/{}",
    arcDeletePayhipMapping: "DELETE /payhip/mappings/{}",
    arcDisconnectProvider: "DELETE /{}",
    arcPatreonConnectURL: "POST /patreon/connect",
    arcSyncPatreon: "POST /patreon/sync",
    arcSelectPatreonCampaign: "POST /patreon/campaign",
    arcCampaignIntegration: "GET /campaigns/{}",
    saveArcCampaignIntegration: "PUT /campaigns/{}",
    arcIssuePayhipDelivery: "POST /payhip/deliveries",
    arcApplicationProviderStatus: "GET /applications/{}",
    arcRetryPayhipDelivery: "POST /payhip/deliveries/{}/retry",
    arcExternalDeliveries: "GET /deliveries",
  },
  "/catalogue": { lookupISBN: "GET /isbn/{}", lookupBookReference: "GET /books" },
  "/plimsa": {
    profilePrivacy: "GET /privacy",
    updateProfilePrivacy: "PATCH /privacy",
    feed: "GET /feed",
    discoverFeed: "GET /feed/discover",
    setLiked: "PUT /posts/{}/like",
    postLikes: "GET /posts/{}/likes",
    comments: "GET /posts/{}/comments",
    addComment: "POST /posts/{}/comments",
    notifications: "GET /notifications",
    scheduledPosts: "GET /posts/scheduled",
    votePoll: "POST /posts/{}/vote",
    retractPollVote: "DELETE /posts/{}/vote",
    setDiscussionClosed: "PUT /posts/{}/discussion",
    deletePost: "DELETE /posts/{}",
    plimsaSearch: "GET /search",
    tagPosts: "GET /tags/{}",
    kivos: "GET /kivos",
    post: "GET /posts/{}",
    plimsaProfile: "GET /profile/{}",
    profileNetwork: "GET /profile/{}/network",
    updateProfile: "PATCH /profile",
    removeProfileBanner: "DELETE /profile/banner",
    addGuestbook: "POST /profile/{}/guestbook",
    deleteGuestbook: "DELETE /guestbook/{}",
    setFavoriteCreator: "PUT /profile/{}/favorite",
    savedPosts: "GET /saved",
    setSaved: "PUT /posts/{}/saved",
    creatorFollowStatus: "GET /creators/{}/follow",
    setCreatorFollow: "PUT /creators/{}/follow",
    setFollow: "PUT /profile/{}/follow",
    setMuted: "PUT /profile/{}/mute",
    blockPlimsaUser: "POST /safety/blocks",
    safetyMutes: "GET /safety/mutes",
    safetyBlocks: "GET /safety/blocks",
    unblockPlimsaUser: "DELETE /safety/blocks/{}",
    myReports: "GET /reports",
    reportPlimsa: "POST /reports",
    repost: "POST /posts/{}/repost",
    updatePost: "PATCH /posts/{}",
    setCommentLiked: "PUT /comments/{}/like",
    updateComment: "PATCH /comments/{}",
    deleteComment: "DELETE /comments/{}",
    moderation: "GET /moderation",
    moderate: "POST /moderation/{}",
    setCurrentReading: "PUT /reading",
    referrals: "GET /referrals",
  },
  "/glimmet": {
    glimmetConnections: "GET /connections",
    glimmetDisconnect: "DELETE /connections/{}",
    glimmetSchedules: "GET /schedules",
    createGlimmetSchedule: "POST /schedules",
    updateGlimmetSchedule: "PATCH /schedules/{}",
    cancelGlimmetSchedule: "DELETE /schedules/{}",
    publishGlimmetNow: "POST /schedules/{}/publish",
    duplicateGlimmetSchedule: "POST /schedules/{}/duplicate",
  },
  "/connections": {
    addFriend: "POST /requests",
    friends: "GET ",
    friendRequests: "GET /requests",
    withdrawFriendRequest: "DELETE /requests/{}",
    removeFriend: "DELETE /{}",
  },
  "/people": { searchPeople: "GET /search" },
  "/spaces": {
    bookClubSpaces: "GET ",
    createBookClubSpace: "POST ",
    updateBookClubSpace: "PATCH /{}",
  },
  "/book-clubs": {
    bookClub: "GET /{}",
    saveBookClub: "PUT /{}",
    addBookClubMember: "POST /{}/members",
    removeBookClubMember: "DELETE /{}/members/{}",
    setBookClubRole: "PUT /{}/members/{}/role",
    newBookClubInvite: "POST /{}/invites",
    bookClubInvite: "GET /invites/{}",
    joinBookClub: "POST /invites/{}/join",
    markBookClubProgress: "POST /{}/progress",
    finishBookClubBook: "POST /{}/finish",
  },
  "/public/plimsa": { publicProfile: "GET /{}", publicCabin: "GET /{}/cabin", publicClub: "GET /clubs/{}" },
  "/conversations": {
    conversations: "GET ",
    conversation: "GET /{}",
    messages: "GET /{}/messages",
    envelopes: "GET /{}/envelopes",
    saveEnvelopes: "PUT /{}/envelopes",
    sendMessage: "POST /{}/messages",
    markRead: "POST /{}/read",
    startDirectConversation: "POST /direct",
  },
  "/messages": { react: "PUT /{}/reaction" },
  "/blocks": { block: "POST " },
  "/reports": { report: "POST " },
} as const;

/**
 * The union of the member names over all areas: the mapped type gives each area its own keys, and
 * indexing it with the area names joins them. `keyof Areas[keyof Areas]` would keep only the names
 * that all areas share, which is none.
 */
type NameIn<Areas> = { [Area in keyof Areas]: keyof Areas[Area] }[keyof Areas];
/**
 * The compiler checks no arguments here: their number and order must follow the gaps in the row's
 * path.
 */
type Member = (...values: unknown[]) => Promise<unknown>;

/**
 * Makes the function for one row. For "DELETE /{}/members/{}" under "/rooms", a call with "a/b"
 * and 7 asks for "/rooms/a%2Fb/members/7".
 */
function memberOf(prefix: string, row: string): Member {
  // The path may be empty, as in "GET ", but the space after the method must stay: without it the
  // pattern finds nothing, and destructuring null throws while the module loads.
  const [, method, path] = /^(\S+) (.*)$/.exec(row)!;
  return (...values) => {
    // `shift` takes the values off the front as the gaps are filled from left to right, so the
    // first one left over is the query or body.
    const given = [...values];
    // The replacement is a function so that it runs anew at each gap and takes the next value; a
    // string would be worked out once and fill them all alike. A gap without an argument reads
    // "undefined".
    const filled = prefix + path.replaceAll("{}", () => encodeURIComponent(String(given.shift())));
    const [data] = given;
    // POST, PUT and PATCH send a JSON body even without data, which is then "{}". A DELETE sends
    // none, and a further argument to it is dropped.
    if (method !== "GET")
      return apiRequest(filled, { method, ...(method !== "DELETE" && { body: JSON.stringify(data ?? {}) }) });
    // `URLSearchParams` turns values into text, so a key set to undefined would be sent as
    // "undefined": leave such keys out of the object.
    const query = data ? `?${new URLSearchParams(data as Record<string, string>)}` : "";
    return apiRequest(filled + query);
  };
}

/**
 * The areas flatten into one object, so a name must be unique across them: a later row would
 * silently replace an earlier one. The cast brings back the names that `Object.fromEntries` loses.
 */
const plain = Object.fromEntries(
  Object.entries(areas).flatMap(([prefix, rows]) =>
    Object.entries(rows).map(([name, row]) => [name, memberOf(prefix, row)]),
  ),
) as Record<NameIn<typeof areas> & string, Member>;

/**
 * Encodes one segment of a path: a slash in an id becomes %2F and can't begin a new segment.
 */
const part = encodeURIComponent;
const client = { "x-plimsa-client": "web" };
const withoutHyphens = () => crypto.randomUUID().replaceAll("-", "");
/**
 * Only builds an address for others to load; no request is sent here.
 */
const address = (path: string) => serviceURL(plimsaApiBase + path);

interface Upload {
  readonly body: BodyInit;
  readonly headers?: Readonly<Record<string, string>>;
  readonly failure: string;
}

/**
 * The caller's headers come last and win over the client's own. The result is the raw `Response`:
 * callers that need the answer read its JSON themselves, and the banner and attachment uploads
 * leave it unread.
 */
const put = (path: string, { body, headers, failure }: Upload): Promise<Response> =>
  rawRequest(path, { method: "PUT", body, cache: "no-store", headers: { ...client, ...headers }, failure });

/**
 * A Blob of unknown type has an empty string there; it then gets no header rather than an empty
 * one.
 */
const typeOf = (file: Blob): Readonly<Record<string, string>> =>
  file.type ? { "content-type": file.type } : {};

const typesByEnding: Readonly<Record<string, string>> = {
  jpg: "image/jpeg",
  jpeg: "image/jpeg",
  png: "image/png",
  webp: "image/webp",
};

/** Some systems name JPEG wrongly, or say nothing at all. */
function pictureType({ type, name }: File): string {
  // A type that is given wins over the ending: "image/jpg" becomes "image/jpeg", and others pass
  // unchanged, even those that aren't pictures.
  if (type) return type === "image/jpg" ? "image/jpeg" : type;
  // "Cover.JPG" gives "jpg" and so "image/jpeg". A name without a dot is looked up whole, and what
  // isn't in the table goes up as plain bytes.
  return typesByEnding[name.split(".").at(-1)!.toLowerCase()] ?? "application/octet-stream";
}

/**
 * Makes the upload for one kind of campaign picture; `place` is the last segment of the path.
 * Unlike `typeOf`, `pictureType` always gives a content type, and the file's name goes along in a
 * header.
 */
const campaignPicture = (place: string, failure: string) => (campaignID: string, file: File) =>
  put(`/arcs/studio/campaigns/${part(campaignID)}/${place}`, {
    body: file,
    headers: { "content-type": pictureType(file), "x-file-name": file.name },
    failure,
  }).then((answer) => answer.json());

/**
 * `push` fills in what is left out: revision 0 and "upsert". With "delete" the payload isn't sent,
 * even if there is one.
 */
interface SyncEntry {
  readonly entityID: string;
  readonly payload?: unknown;
  readonly baseRevision?: number;
  readonly action?: "upsert" | "delete";
}

/**
 * Sends all entries in one request, each as an operation with an id of its own. The ids are made
 * anew at each call, so pushing the same entry twice gives two different operations.
 */
const push = (entityType: "book" | "stat", entries: readonly SyncEntry[]) =>
  apiRequest("/sync/push", {
    method: "POST",
    body: JSON.stringify({
      operations: entries.map(({ entityID, payload, baseRevision = 0, action = "upsert" }) => ({
        operationID: `web-${crypto.randomUUID()}`,
        ...{ entityType, entityID, action, baseRevision },
        clientModifiedAt: new Date().toISOString(),
        ...(action !== "delete" && { payload }),
      })),
    }),
  });

/**
 * Only the value `false` turns one of these off: missing, null and 0 read as on. Other settings
 * pass through as they came.
 */
const features = ["plimsaEnabled", "plimsaLibrary", "plimsaProjects", "plimsaStats", "plimsaCalendar"];

/** A feature is on unless the service says that it is off. */
export const normalizeServiceSettings = (settings: Readonly<Record<string, unknown>> = {}) => ({
  ...settings,
  ...Object.fromEntries(features.map((name) => [name, settings[name] !== false])),
});

/**
 * Reads the settings, or changes them when given a PATCH; either way the answer comes back
 * normalized, so callers see one shape.
 */
const settingsOf = async (options?: RequestInit) => {
  const answer = await apiRequest<{ readonly settings?: Record<string, unknown> }>("/sync/settings", options);
  // If the answer has no `settings`, the parameter's default {} applies and all five features
  // count as on.
  return { settings: normalizeServiceSettings(answer.settings) };
};

/** A letter that is sent twice reaches its readers once. */
const sendLetter = (path: string, prefix: string) => (campaignID: string, values: object) =>
  apiRequest(`/newsletters/campaigns/${part(campaignID)}/${path}`, {
    method: "POST",
    body: JSON.stringify({ ...values, idempotencyKey: prefix + withoutHyphens() }),
  });

/** Those whose requests have a form of their own */
const special = {
  // The confirmation is a fixed text that goes with each call, so asking the user has to happen
  // before this is called.
  resetWorkspace: (requestID: string) =>
    apiRequest("/account/reset-workspace", {
      method: "POST",
      body: JSON.stringify({ requestID, confirmation: "RESET MY MORVANTHE DATA" }),
    }),
  avatarURL: (handle: string) => address(`/profiles/${part(handle)}/avatar`),
  uploadAvatar: (file: File) =>
    put("/me/avatar", {
      body: file,
      headers: typeOf(file),
      failure: "Your profile photo could not be updated.",
    }).then((answer) => answer.json()),
  profileBannerURL: (handle: string) => address(`/plimsa/profile/${part(handle)}/banner`),
  async uploadProfileBanner(file: File): Promise<void> {
    const body = await shrinkImageForUpload(file);
    // The type must come from `body`, not from `file`: shrinking can turn a PNG into WebP, and the
    // header has to match the bytes that are sent.
    await put("/plimsa/profile/banner", {
      ...{ body, headers: typeOf(body), failure: "That banner could not be uploaded." },
    });
  },
  postMediaURL: (postID: string, index = 0) => address(`/plimsa/posts/${part(postID)}/media/${index}`),
  reviewStickerURL: (id: string) => address(`/plimsa/stickers/${part(id)}`),
  // Not a row of the table, because a POST from there would send "{}" as its body and this one
  // sends none.
  markNotificationsRead: () => apiRequest("/plimsa/notifications/read", { method: "POST" }),
  answerFriendRequest: (id: string, answer: "accept" | "decline") =>
    apiRequest(`/connections/requests/${part(id)}/${answer}`, { method: "POST" }),
  glimmetConnect: (provider: string) =>
    apiRequest(`/glimmet/connections/${part(provider)}/start`, {
      method: "POST",
      body: JSON.stringify({ returnURL: location.href }),
    }),

  // Wrapped, so that an argument from the caller, such as a click event, doesn't get through as
  // request options.
  syncSettings: () => settingsOf(),
  updateSyncSettings: (patch: object) => settingsOf({ method: "PATCH", body: JSON.stringify(patch) }),
  syncChanges: (after = 0, limit = 500) => apiRequest(`/sync/changes?after=${after}&limit=${limit}`),
  // A list of one, and always an upsert; to delete a book, use `pushSyncedBooks` with that action.
  pushSyncedBook: (entityID: string, payload: unknown, baseRevision = 0) =>
    push("book", [{ entityID, payload, baseRevision }]),
  pushSyncedBooks: (entries: readonly SyncEntry[]) => push("book", entries),
  pushSyncedTodos: (entries: readonly SyncEntry[]) => push("stat", entries),
  // `version` goes as `if-match`, with which HTTP ties a write to the state that the caller last
  // saw. The operation id is new at each call, so trying again sends a different one.
  uploadLibraryCover: (bookID: string, version: number, file: File) =>
    put(`/sync/books/${part(bookID)}/cover`, {
      body: file,
      headers: {
        ...typeOf(file),
        "if-match": String(version),
        "x-operation-id": `web-${crypto.randomUUID()}`,
      },
      failure: "That cover could not be uploaded.",
    }).then((answer) => answer.json()),

  testNewsletterCampaign: sendLetter("test", "web_test_"),
  testNewsletterPreview: sendLetter("preview", "web_preview_"),
  sendNewsletterCampaign: sendLetter("send", "web_send_"),
  uploadNewsletterAsset: (file: File) =>
    put("/newsletters/assets", {
      body: file,
      headers: typeOf(file),
      failure: "That newsletter image could not be uploaded.",
    }).then((answer) => answer.json()),

  arcUploadMaster: (campaignID: string, fileID: string, file: File) =>
    put(`/arcs/studio/campaigns/${part(campaignID)}/files/${part(fileID)}`, {
      body: file,
      headers: { ...typeOf(file), "x-file-name": file.name },
      failure: "That ARC master could not be uploaded.",
    }).then((answer) => answer.json()),
  arcUploadCover: campaignPicture("cover", "That book cover could not be uploaded."),
  arcUploadMoodImage: campaignPicture("mood", "That mood image could not be uploaded."),
  arcCoverURL: (campaignID: string) => address(`/arcs/campaigns/${part(campaignID)}/cover`),
  arcMoodURL: (campaignID: string) => address(`/arcs/campaigns/${part(campaignID)}/mood`),
  arcFulfilmentCSV: (campaignID: string) =>
    address(`/arcs/studio/campaigns/${part(campaignID)}/fulfilment.csv`),
  // The same path as in `arcReadFile`, without `inline=1`: this gives an address to open, the
  // other fetches the bytes into the page.
  arcDownloadURL: (entitlementID: string, fileID: string) =>
    address(`/arcs/entitlements/${part(entitlementID)}/files/${part(fileID)}?platform=plimsa`),
  // `no-store` keeps the file out of the HTTP cache, so each call loads it again, and the whole of
  // it is held as one Blob.
  arcReadFile: (entitlementID: string, fileID: string) =>
    rawRequest(`/arcs/entitlements/${part(entitlementID)}/files/${part(fileID)}?platform=plimsa&inline=1`, {
      cache: "no-store",
      failure: "That ARC file could not be opened.",
    }).then((answer) => answer.blob()),

  // The content type says plain bytes whatever they are, and `mime` goes in a header of its own.
  // Nothing is encrypted here, so the caller has to hand over bytes that already are.
  async uploadAttachment(id: string, bytes: BodyInit, mime: string): Promise<void> {
    await put(`/attachments/${part(id)}/content`, {
      body: bytes,
      headers: { "content-type": "application/octet-stream", "x-morvanthe-mime": mime },
      failure: "The encrypted attachment could not be uploaded.",
    });
  },
  // Gives the bytes as they came, without decrypting them. The type named at upload isn't handed
  // back either, so the caller must know it from elsewhere.
  downloadAttachment: (id: string) =>
    rawRequest(`/attachments/${part(id)}/content`, {
      ...{ cache: "no-store", failure: "That attachment is unavailable." },
    }).then((answer) => answer.arrayBuffer()),
  socketURL(conversationID: string): string {
    // The address may be a path without a host, and `URL` then needs the page's own address as a
    // base; for a full address the base is ignored.
    const url = new URL(address(`/conversations/${part(conversationID)}/socket`), location.href);
    // Replacing just "http" serves both cases: "http:" becomes "ws:" and "https:" becomes "wss:",
    // so the socket is encrypted whenever the address is.
    return url.href.replace(/^http/, "ws");
  },
};

/**
 * Table members take and give `unknown`, while the handwritten ones keep their own parameter
 * types.
 */
export const otherMembers = { ...plain, ...special };
