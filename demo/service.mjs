// A Plimsa of one's own: everything that the studio calls, strict where the real one is. It knows two people.
import { randomBytes, randomUUID } from "node:crypto";
import { readFileSync, writeFileSync } from "node:fs";
import { createServer } from "node:http";
import { books } from "./books.mjs";
import { pageOf, postsPage, signInPage, switchesPage } from "./pages.mjs";
import { photos, templatePicture } from "./photos.mjs";
import { sharedThings } from "./shared-things.mjs";

/**
 * The handle ties a person to sessions, things and posts. Emails must be in lower case here, since
 * sign-in lowers what was typed before it compares. Both handles also stand among the makers of
 * the shared things, so each person owns some from the start.
 */
export const people = [
  { handle: "ottoline", displayName: "Ottoline Varrick", email: "ottoline@varrick.example" },
  { handle: "brennig", displayName: "Brennig Moss", email: "brennig@moss.example", moderator: true },
];

const base = "/api/plimsa";
const sessionCookie = "plimsa_web_session";
/**
 * Counted in bytes: a picture of exactly 1,048,576 still passes.
 */
const largestPicture = 2 ** 20;
/**
 * Compared with the string's length, which counts UTF-16 units, so many an emoji takes two.
 */
const longestCaption = 2200;
const monthInSeconds = 30 * 24 * 3600;

/** What the page at `/switches` or a test may set while the service runs */
const usualSwitches = {
  /**
   * Milliseconds before each answer; "never" answers nothing at all
   * @type {number | "never"}
   */
  slow: 0,
  /** Every call fails with this status */
  failing: 0,
  /** Every call breaks off, as if nobody were there */
  absent: false,
  /** The service goes away with the first call whose path holds this */
  absentFrom: "",
  /** How many things each person may share */
  allowance: 40,
};

/**
 * Thrown from any depth of a handler to end the call. The server's catch turns its three values
 * into the status and the JSON answer, and doesn't log it as it logs other errors.
 */
class Refusal extends Error {
  constructor(status, error, message) {
    super(message);
    Object.assign(this, { status, error });
  }
}

/**
 * Starts the service at `http://localhost:PORT`, on a free port when none is given. With a `file` it remembers who is
 * signed in and what was posted or shared.
 */
export async function startService({ port = 0, file } = {}) {
  // A copy, so that one service's settings don't leak into another's, and `usualSwitches` keeps
  // the types by which the form's values are read.
  const switches = { ...usualSwitches };
  const things = sharedThings();
  /** @type {Record<"sessions" | "posts" | "shared" | "reports", any>} */
  const state = { sessions: {}, posts: [], shared: [], reports: [] };
  // An empty result, as on the first start, leaves the defaults above in place.
  if (file) Object.assign(state, readState(file));
  // `withBytes` changes each thing and returns the same object, so `things` and `state.shared`
  // hold one object between them and a later change shows in both. The things made by
  // `sharedThings` aren't in the state and begin anew with each start.
  things.unshift(...state.shared.map(withBytes));

  // Writes the whole state each time, and at once, so a handler answers only after its change is
  // on disk. Without a file it does nothing.
  const remember = () => {
    if (!file) return;
    // JSON.stringify calls a Buffer's own toJSON before this function sees the value, hence the
    // test for its plain form. The bytes 1, 2, 3 arrive as a list of numbers and are stored as
    // "AQID"; `bytesIn` turns that back.
    const bytes = (_key, value) =>
      value?.type === "Buffer" ? Buffer.from(value.data).toString("base64") : value;
    writeFileSync(file, JSON.stringify(state, bytes));
  };

  const server = createServer((request, response) => {
    // `answer` is async, so whatever its handlers throw arrives here as a rejection. An error
    // without a status of its own is answered with 500 and "failed".
    answer(request, response).catch((error) => {
      if (!(error instanceof Refusal)) console.error(error);
      const { status = 500, error: code = "failed", message } = error;
      send(response, status, { error: code, message });
    });
  });

  // Takes each request through a fixed order: switches, origin, person, body, then a page or a
  // call. `origin` is set only once the server listens, because port 0 gets its real number then.
  async function answer(request, response) {
    const address = new URL(request.url, origin);
    const isCall = address.pathname.startsWith(`${base}/`);
    if (isCall) {
      // Turns `absent` on for good, so this call and all later ones break off until the switch is
      // set back.
      if (switches.absentFrom && address.pathname.includes(switches.absentFrom)) switches.absent = true;
      if (switches.absent) return request.socket.destroy();
      // Leaves the connection open without an answer, until the client gives up or `close` ends
      // it.
      if (switches.slow === "never") return;
      if (switches.slow) await new Promise((resolve) => setTimeout(resolve, switches.slow));
      if (switches.failing)
        throw new Refusal(switches.failing, "busy", "Plimsa is having a moment. Try again soon.");
    }
    // Any method but GET and HEAD needs an Origin header equal to this service's own, on pages as
    // well as calls. Browsers add it to a POST; another client has to set it itself.
    if (!["GET", "HEAD"].includes(request.method) && request.headers.origin !== origin)
      throw new Refusal(403, "origin", "This didn't come from Plimsa's own pages.");
    // The cookie holds the session, a dot and a random tail that changes with each answer, so only
    // the part before the dot is looked up. Without a cookie this is an empty string and no person
    // is found.
    const session = cookieOf(request, sessionCookie).split(".")[0];
    const person = people.find(({ handle }) => handle === state.sessions[session]);
    const body = await readBody(request);
    if (!isCall) return page(request, response, { address, person, body });
    if (!person) throw new Refusal(401, "signed_out", "Sign in to Plimsa first.");
    // Has to come before the handler: `signOut` sets the same header again, and the later value
    // replaces this one.
    renew(response, session);
    for (const [method, pattern, handle] of calls) {
      // Patterns see the path without the base, still encoded, and the first row that fits wins.
      const match = request.method === method && pattern.exec(address.pathname.slice(base.length));
      if (!match) continue;
      // Decoded only after the match, so an encoded slash stays within its part: "a%2Fb" matches
      // as one and becomes "a/b".
      const parts = match.slice(1).map(decodeURIComponent);
      const query = Object.fromEntries(address.searchParams);
      const given = { person, query, parts, body, headers: request.headers, session, response };
      // The result isn't awaited, so handlers must be synchronous; a promise would go out as an
      // empty JSON object.
      return send(response, ...toAnswer(handle(given)));
    }
    throw new Refusal(404, "unknown", "There is nothing here.");
  }

  /** Each answer renews the session, as browsers on the real pages see it. */
  function renew(response, session) {
    const life = `Path=/; Max-Age=${monthInSeconds}; HttpOnly; SameSite=Lax`;
    // Twelve months of 30 days in milliseconds: the 12 and the 1000 are multiplied into one
    // number.
    const later = new Date(Date.now() + monthInSeconds * 12_000).toUTCString();
    response.setHeader("set-cookie", [
      `${sessionCookie}=${session}.${randomBytes(4).toString("hex")}; ${life}`,
      `plimsa_web_device=desk%2Ftop; Path=/; Expires=${later}; SameSite=Lax`,
    ]);
  }

  const ownThings = ({ handle }) => things.filter(({ creator }) => creator.handle === handle);
  // Counts the person's things whatever their status, so hiding one frees no room.
  const quotaOf = (person) => ({ published: ownThings(person).length, limit: switches.allowance });
  // Drops `file` and `preview`, whose bytes have addresses of their own, and keeps only the file's
  // type, as `mime`.
  const shown = (person, { file: { type: mime }, preview, ...thing }) => ({
    ...thing,
    mime,
    mine: thing.creator.handle === person.handle,
  });
  const find = (id) => {
    const thing = things.find((one) => one.id === id);
    if (!thing) throw new Refusal(404, "gone", "That has left the Commons.");
    return thing;
  };
  // Looks for the thing first, so an unknown id gives 404 and another's thing 403.
  const findOwn = (id, { handle }) => {
    const thing = find(id);
    if (thing.creator.handle !== handle) throw new Refusal(403, "not_yours", "That isn't yours to change.");
    return thing;
  };
  // Another person's post gets the same answer as one that doesn't exist.
  const findPost = (id, { handle }) => {
    const post = state.posts.find((one) => one.id === id && one.handle === handle);
    if (!post) throw new Refusal(404, "gone", "That post is gone.");
    return post;
  };

  function listThings({ person, query }) {
    const { q = "", kind, licence, mine, held, cursor = "0" } = query;
    if (held && !person.moderator) throw new Refusal(403, "moderators", "Only moderators see what is held.");
    const word = q.toLowerCase();
    const found = things.filter((thing) => {
      const { title, tags, creator, status } = thing;
      // Three views: `held` shows what moderators hold, `mine` a person's own things in any
      // status, and otherwise only live ones appear. Query values are text, so any that isn't
      // empty switches a view on.
      const visible = held ? thing.held : mine ? creator.handle === person.handle : status === "live";
      const text = [title, creator.handle, ...tags].join(" ").toLowerCase();
      return (
        visible &&
        (!kind || thing.kind === kind) &&
        (!licence || thing.licence === licence) &&
        text.includes(word)
      );
    });
    // The cursor is an offset written as text. With 60 things found the pages start at 0, 24 and
    // 48, and the last returns null because 72 isn't below 60. New things go to the front, so one
    // shared between two pages repeats an item.
    const start = Number(cursor);
    return {
      items: found.slice(start, start + 24).map((thing) => shown(person, thing)),
      cursor: start + 24 < found.length ? String(start + 24) : null,
      quota: quotaOf(person),
      admin: person.moderator === true,
    };
  }

  function share({ person, body }) {
    const { published, limit } = quotaOf(person);
    // With a limit of 40 the fortieth thing still passes and the next is refused.
    if (published >= limit)
      throw new Refusal(
        403,
        "allowance",
        `You've shared ${published} of ${limit} things. Remove one to share another.`,
      );
    // Takes the confirmation and both data URLs out, so that they are neither stored nor shown
    // with the thing.
    const { attest, fileDataURL, previewDataURL, ...fields } = fromJson(body);
    if (attest !== true) throw new Refusal(400, "attest", "Confirm that you may share this.");
    const { handle, displayName } = person;
    // Creator, status, held and uses stand after the fields, so the body can't set them. Both data
    // URLs are read before either list changes, and a bad one leaves nothing behind.
    const thing = {
      id: randomUUID(),
      ...fields,
      ...{ creator: { handle, displayName }, status: "live", held: false, uses: 0 },
      file: fromDataURL(fileDataURL),
      preview: fromDataURL(previewDataURL),
    };
    things.unshift(thing);
    state.shared.unshift(thing);
    remember();
    return { item: shown(person, thing) };
  }

  function change({ person, parts: [id], body }) {
    const thing = findOwn(id, person);
    // A licence that isn't sent stays as it was, and without `hidden` the status does too.
    const { licence = thing.licence, hidden } = fromJson(body);
    if (thing.held && hidden === false)
      throw new Refusal(403, "held", "A moderator is still looking at this.");
    Object.assign(thing, { licence, ...(hidden !== undefined && { status: hidden ? "hidden" : "live" }) });
    remember();
    return { item: shown(person, thing) };
  }

  // The thing must be in `things`, as those from `find` are: indexOf would otherwise give -1 and
  // splice would cut the last one. It cuts in place because the caller of `startService` holds the
  // same array.
  function drop(thing) {
    things.splice(things.indexOf(thing), 1);
    state.shared = state.shared.filter((one) => one !== thing);
    remember();
  }

  function moderate({ person, parts: [id], body }) {
    if (!person.moderator) throw new Refusal(403, "moderators", "Only moderators can do that.");
    const thing = find(id);
    const { action } = fromJson(body);
    // Any action other than "remove" and "hold" lifts the hold and sets the thing live, even one
    // that its owner had hidden.
    if (action === "remove") drop(thing);
    else
      Object.assign(
        thing,
        action === "hold" ? { held: true, status: "held" } : { held: false, status: "live" },
      );
    remember();
    return {};
  }

  function handOut({ person, parts: [id] }) {
    const thing = find(id);
    const own = thing.creator.handle === person.handle;
    if (thing.licence === "showcase" && !own)
      throw new Refusal(403, "showcase", "That is only for looking at.");
    // Owners don't count as users of their own things. The file is sent with "no-store", so a
    // repeated fetch comes here and is counted again.
    if (!own) thing.uses += 1;
    return thing.file;
  }

  function listPhotos({ query: { q = "", page = "1", perPage = "24" } }) {
    const found = photos.filter(({ alt }) => alt.toLowerCase().includes(q.toLowerCase()));
    // Pages count from 1. With 36 photos, page 2 of 24 ends at 48, returns the last 12 and has no
    // more.
    const end = Number(page) * Number(perPage);
    return { assets: found.slice(end - Number(perPage), end), hasMore: end < found.length };
  }

  function bookCover(id) {
    const cover = books.find((book) => book.id === id)?.cover;
    if (!cover) throw new Refusal(404, "no_cover", "That book has no cover yet.");
    return { type: "image/webp", bytes: templatePicture(cover), lasting: true };
  }

  function createPost({ person: { handle }, body }) {
    const draft = fromJson(body);
    if (draft.caption.length > longestCaption) throw new Refusal(400, "caption", "That caption is too long.");
    // A client that repeats a call with the same key gets the post it already made, unchanged,
    // instead of a second one. Each new draft therefore needs a key of its own.
    const known = state.posts.find(({ idempotencyKey }) => idempotencyKey === draft.idempotencyKey);
    const post = known ?? { id: randomUUID(), handle, status: "draft", media: [], ...draft };
    if (!known) state.posts.unshift(post);
    remember();
    return { id: post.id, status: post.status };
  }

  function addPicture({ person, parts: [id, index], body, headers }) {
    const post = findPost(id, person);
    if (post.status !== "draft") throw new Refusal(409, "posted", "That post is out already.");
    if (body.length > largestPicture) throw new Refusal(413, "too_large", "That picture is over 1 MB.");
    const size = [headers["x-media-width"], headers["x-media-height"]].map(Number);
    // Pictures may come in any order, and sending one again replaces it. If 1 arrives before 0,
    // the array has a gap at 0 until that one comes.
    post.media[Number(index)] = { type: headers["content-type"], bytes: body, size };
    remember();
    return null;
  }

  function publish({ person, parts: [id], body }) {
    const post = findPost(id, person);
    // `includes` treats a gap in the array as undefined, where `some` would skip it.
    if (!post.media.length || post.media.includes(undefined))
      throw new Refusal(409, "pictures", "That post still waits for its pictures.");
    const { scheduledAt, timezone } = fromJson(body);
    if (scheduledAt && Date.parse(scheduledAt) <= Date.now())
      throw new Refusal(400, "past", "That time has passed already.");
    Object.assign(
      post,
      scheduledAt ? { status: "scheduled", scheduledAt, timezone } : { status: "published" },
    );
    remember();
    return { id, status: post.status };
  }

  function signOut({ session, response }) {
    endSession(session);
    response.setHeader("set-cookie", `${sessionCookie}=; Path=/; Expires=Thu, 01 Jan 1970 00:00:00 GMT`);
    response.setHeader("clear-site-data", '"cache", "storage"');
    return null;
  }

  // Without a session, or with an empty one, everybody is signed out. `signOut` is reached only
  // with a session that belongs to a person.
  function endSession(session) {
    if (session) delete state.sessions[session];
    else state.sessions = {};
    remember();
  }

  // Picks the two fields to send, so the email stays out of the answer.
  const profile = ({ handle, displayName }) => ({ handle, displayName });
  // Each row is a method, a pattern and a handler; the pattern's groups become `parts` in their
  // order. A handler returns null or nothing for 204, an object for JSON, or `type` and `bytes`
  // for a file.
  const calls = [
    ["GET", /^\/me$/, ({ person }) => ({ profile: profile(person), commons: quotaOf(person) })],
    ["DELETE", /^\/auth\/session$/, signOut],
    ["GET", /^\/vemble\/pexels$/, listPhotos],
    ["GET", /^\/vemble\/pexels\/([^/]+)\/picture$/, ({ parts: [name] }) => picture(templatePicture(name))],
    ["GET", /^\/vemble\/commons$/, listThings],
    ["POST", /^\/vemble\/commons$/, share],
    ["PATCH", /^\/vemble\/commons\/([^/]+)$/, change],
    ["DELETE", /^\/vemble\/commons\/([^/]+)$/, ({ person, parts: [id] }) => void drop(findOwn(id, person))],
    [
      "POST",
      /^\/vemble\/commons\/([^/]+)\/report$/,
      ({ parts: [id], body }) => {
        state.reports.push({ id, ...fromJson(body) });
        // `push` returns the new length, which would otherwise go out as the answer.
        return null;
      },
    ],
    ["POST", /^\/vemble\/commons\/([^/]+)\/moderate$/, moderate],
    [
      "GET",
      /^\/vemble\/commons\/([^/]+)\/preview$/,
      ({ parts: [id] }) => ({ ...find(id).preview, lasting: true }),
    ],
    ["GET", /^\/vemble\/commons\/([^/]+)\/file$/, handOut],
    ["GET", /^\/plimsa\/profile\/me\/library$/, () => ({ books })],
    ["GET", /^\/sync\/books\/([^/]+)\/cover$/, ({ parts: [id] }) => bookCover(id)],
    ["POST", /^\/plimsa\/posts$/, createPost],
    ["PUT", /^\/plimsa\/posts\/([^/]+)\/media\/(\d+)$/, addPicture],
    ["POST", /^\/plimsa\/posts\/([^/]+)\/publish$/, publish],
  ];

  /** What a browser sees of the service */
  function page({ method }, response, { address: { pathname, searchParams }, person, body }) {
    const form = new URLSearchParams(body.toString());
    if (method === "POST" && pathname === "/sign-in") {
      const email = form.get("email")?.trim().toLowerCase();
      const known = people.find((one) => one.email === email);
      if (!known) return html(response, signInPage(people, "Plimsa doesn't know that email."));
      const session = randomUUID();
      state.sessions[session] = known.handle;
      remember();
      // The cookies must be set before the redirect, which sends the headers.
      renew(response, session);
      return redirect(response, "/plimsa");
    }
    if (method === "POST" && pathname === "/switches") {
      if (form.has("end")) endSession();
      else
        for (const [name, usual] of Object.entries(usualSwitches)) {
          const value = form.get(name) ?? "";
          // "250" becomes 250, while "never" stays text for `slow`. The type comes from the usual
          // value, not the current one, which may be "never" already.
          switches[name] = typeof usual === "number" && value !== "never" ? Number(value) : value;
          if (typeof usual === "boolean") switches[name] = value === "on";
        }
      return redirect(response, "/switches");
    }
    if (pathname === "/switches") return html(response, switchesPage(switches));
    const media = /^\/posts\/([^/]+)\/(\d+)$/.exec(pathname);
    // Any post's picture is found by id and position; the stored object has `type` and `bytes`,
    // just what `send` needs.
    const found = media && state.posts.find(({ id }) => id === media[1])?.media[media[2]];
    if (found) return send(response, 200, found);
    if (pathname === "/plimsa" && !person) return html(response, signInPage(people));
    // With `from` in the query a signed-in person gets the posts page below, as does any path not
    // named here.
    if (pathname === "/plimsa" && !searchParams.has("from"))
      return html(
        response,
        pageOf("Signed in", "<h1>You're signed in</h1><p>You can go back to Vemble.</p>"),
      );
    return html(response, postsPage(state.posts, person));
  }

  await new Promise((resolve, reject) => {
    // A port that is taken makes `startService` reject instead of leaving it waiting.
    server.once("error", reject);
    server.listen(port, "localhost", resolve);
  });
  const origin = `http://localhost:${server.address().port}`;
  return {
    origin,
    switches,
    state,
    things,
    /** Of everybody, or of one session */
    endSession,
    /** The process may end though the service still listens. */
    unref: () => server.unref(),
    close() {
      server.close();
      // Ends calls still waiting for an answer, such as those under "never", which would keep the
      // server from closing.
      server.closeAllConnections();
    },
  };
}

const picture = (bytes) => ({ type: "image/webp", bytes, lasting: true });

function toAnswer(result) {
  return result === null || result === undefined ? [204] : [200, result];
}

/**
 * Chooses the form by content: none gives a bare status, a Buffer in `bytes` goes out as it is,
 * and anything else becomes JSON. Only content marked `lasting` may be kept by a browser, for an
 * hour.
 */
function send(response, status, content) {
  if (content === undefined) return response.writeHead(status).end();
  if (!Buffer.isBuffer(content.bytes))
    return response.writeHead(status, { "content-type": "application/json" }).end(JSON.stringify(content));
  const kept = content.lasting ? "private, max-age=3600" : "no-store";
  response.writeHead(status, { "content-type": content.type, "cache-control": kept }).end(content.bytes);
}

const html = (response, text) =>
  response.writeHead(200, { "content-type": "text/html; charset=utf-8" }).end(text);
const redirect = (response, location) => response.writeHead(303, { location }).end();

const cookieOf = ({ headers }, name) =>
  (headers.cookie ?? "")
    .split("; ")
    .find((pair) => pair.startsWith(`${name}=`))
    ?.slice(name.length + 1) ?? "";

async function readBody(request) {
  const parts = [];
  for await (const part of request) parts.push(part);
  return Buffer.concat(parts);
}

/**
 * An empty body isn't JSON either and is refused with 400, so handlers that call this need at
 * least an empty object.
 */
function fromJson(body) {
  try {
    return JSON.parse(body.toString());
  } catch {
    throw new Refusal(400, "json", "That couldn't be read.");
  }
}

function fromDataURL(url) {
  // Only a type followed directly by ";base64," fits: "data:image/png;base64,AAEC" gives image/png
  // and the bytes 0, 1, 2. Without a match the empty list leaves `type` undefined, which the next
  // line refuses.
  const [, type, content] = /^data:([^;,]+);base64,(.*)$/s.exec(url) ?? [];
  if (!type) throw new Refusal(400, "file", "That file couldn't be read.");
  return { type, bytes: Buffer.from(content, "base64") };
}

const bytesIn = (held) => ({ ...held, bytes: Buffer.from(held.bytes, "base64") });
const withBytes = (thing) =>
  Object.assign(thing, { file: bytesIn(thing.file), preview: bytesIn(thing.preview) });

/**
 * A file that is missing or can't be read gives an empty state, and the next `remember` writes
 * over it. Only the posts' pictures become Buffers here; `startService` does the same for shared
 * things.
 */
function readState(file) {
  try {
    const state = JSON.parse(readFileSync(file, "utf8"));
    // A gap in the pictures was saved as null and is passed over.
    for (const post of state.posts) post.media = post.media.map((one) => one && bytesIn(one));
    return state;
  } catch {
    return {};
  }
}
