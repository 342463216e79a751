/**
 * Turns plain objects into whole HTML documents, as strings, without touching requests or state.
 * The sign-in, posts and switches pages each compose a body and hand it to one shared frame, which
 * adds the title and the inline style. Their forms and picture addresses are the other half of the
 * service's page handler: field names, button names and paths have to agree with what it reads.
 */
const style = `
  :root { color-scheme: dark; font: 16px/1.5 system-ui, sans-serif; background: #0b0a10; color: #d9d4e6; }
  body { max-width: 34rem; margin: 0 auto; padding: 3rem 1.5rem; }
  h1 { margin: 0 0 .5rem; font-size: 1.5rem; color: #fff; } p { margin: 0 0 1.5rem; }
  form { display: grid; gap: .75rem; margin-bottom: 1.5rem; } label { display: grid; gap: .25rem; }
  input, button { padding: .7rem .9rem; border: 1px solid #4b4560; border-radius: .5rem; background: #17151f; color: #fff; font: inherit; }
  input[type=checkbox] { justify-self: start; } button { border: 0; background: #c2a8f5; color: #1b1426; font-weight: 600; cursor: pointer; }
  article { margin: 0 0 2.5rem; } article div { display: flex; gap: .5rem; overflow-x: auto; } article img { height: 20rem; border-radius: .5rem; }
  pre { white-space: pre-wrap; font: inherit; } small { color: #9b94ad; } [role=alert] { color: #ff9d9d; } a { color: #c2a8f5; }`;

/**
 * Works in one pass, so the ampersand of a sign already replaced isn't escaped again. Single
 * quotes stay as they are: the result fits element text and double-quoted attributes.
 */
const escaped = (text) =>
  String(text).replace(
    /[&<>"]/g,
    (sign) => ({ "&": "&amp;", "<": "&lt;", ">": "&gt;", '"': "&quot;" })[sign],
  );

/**
 * Title and body go in unchanged because the body is markup, so text that needs escaping has to
 * pass through `escaped` before it gets here.
 */
export const pageOf = (title, body) =>
  `<!doctype html><html lang="en"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
  <title>${title} · Plimsa</title><style>${style}</style><body>${body}</body></html>`;

/**
 * A button sends its name and value only when pressed, so "Continue as" submits that person's
 * email just as the typed field would.
 */
export const signInPage = (people, problem) =>
  pageOf(
    "Sign in",
    `<h1>Sign in to Plimsa</h1><p>This is the demo's own service. It knows ${people.map(({ displayName }) => displayName).join(" and ")}.</p>
    ${problem ? `<p role="alert">${problem}</p>` : ""}
    <form method="post" action="/sign-in"><label>Email <input name="email" type="email" required autofocus></label><button>Sign in</button></form>
    ${people
      .map(
        ({ displayName, email, moderator }) =>
          `<form method="post" action="/sign-in"><button name="email" value="${email}">Continue as ${displayName}${moderator ? " (moderator)" : ""}</button></form>`,
      )
      .join("")}`,
  );

export const postsPage = (posts, person) =>
  pageOf(
    "Posts",
    `<h1>Posts</h1><p><small>${person ? `Signed in as @${person.handle}` : "Not signed in"} · <a href="/switches">Switches</a></small></p>
    ${posts.map(postMarkup).join("") || "<p>Nothing was posted yet.</p>"}`,
  );

/**
 * The position in `media` ends the picture's address, and the service looks it up in the same
 * array; only the alt text counts from 1.
 */
const postMarkup = ({ id, handle, status, scheduledAt, format, tags, caption, media }) => `<article>
  <small>@${escaped(handle)} · ${escaped(format)} · ${escaped(status)} ${scheduledAt ? escaped(scheduledAt) : ""}</small>
  <div>${media.map((_, index) => `<img src="/posts/${id}/${index}" alt="Picture ${index + 1}">`).join("")}</div>
  <pre>${escaped(caption)}</pre><small>${tags.map((tag) => `#${escaped(tag)}`).join(" ")}</small></article>`;

/**
 * The first form names no action and so posts to the page's own address. An unticked checkbox
 * isn't sent at all, which the service reads as false. The second form sends just `end`, whose
 * presence makes the service end sessions and leave the switches alone.
 */
export const switchesPage = ({ slow, failing, absent, absentFrom, allowance }) =>
  pageOf(
    "Switches",
    `<h1>Switches</h1><p>They hold for the studio's calls, not for these pages.</p>
    <form method="post"><label>Answers after so many milliseconds, or "never" <input name="slow" value="${slow}"></label>
    <label>Every call fails with status (0: none) <input name="failing" value="${failing}"></label>
    <label>Absent <input name="absent" type="checkbox" ${absent ? "checked" : ""}></label>
    <label>Absent from the first call whose path holds <input name="absentFrom" value="${escaped(absentFrom)}" placeholder="/media/1"></label>
    <label>Things that each person may share <input name="allowance" value="${allowance}"></label><button>Set</button></form>
    <form method="post"><button name="end" value="1">End everybody's session</button></form>`,
  );
