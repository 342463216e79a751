/*
 * Runs whole sessions against a host made of plain variables, so that saving, opening, closing and
 * restoring can be checked without real files or dialogs. A test scripts the user's answers,
 * starts a session, changes its project through markers and then looks at the texts that reached
 * the disk or the safety copy. The host object is shared by the tests, so whoever replaces one of
 * its functions puts it back when the test ends. The number of markers in a text tells which state
 * of the project was written.
 */
import { beforeEach, expect, onTestFinished, test } from "vitest";
import { createBrowserFallback } from "../../../bridge/browser-fallback.ts";
import type { VembleDesktop } from "../../../bridge/channels.ts";
import { parseProject, serializeProject } from "../../model/project-file.ts";
import type { MediaItem } from "../../model/records/media.ts";
import { createMarker, createProject } from "../../model/records/project.ts";
import { createEditor } from "../editor/create-editor.ts";
import { followMedia } from "./find-media.ts";
import { createSession } from "./session.ts";

const disk = new Map<string, string>();
/**
 * Taken from the front, one for each question. They aren't emptied between tests, so a test pushes
 * just as many as it will be asked for.
 */
const answers: ("save" | "drop" | "cancel")[] = [];
const asked: string[] = [];
/**
 * The one place for a safety copy, as at the host: a second project's copy replaces the first
 * one's.
 */
let copy: string | null = null;
/** What happens while a file is being written */
let written = () => {};
/** What the user calls the file, where it isn't the proposed name */
let called: string | null = null;

const absent = async () => null;
globalThis.vembleDesktop = {
  ...createBrowserFallback(),
  // The answer's place in this list is the button's index. Where a changed file is asked about,
  // "save" therefore means "Replace them" and "drop" means "Save as…". With no answer left it
  // gives -1, which is no button.
  confirm: async ({ message }) => {
    asked.push(message);
    return ["save", "drop", "cancel"].indexOf(answers.shift()!);
  },
  kivo: {
    openMedia: async () => [],
    stat: async (paths) => paths.map(() => null),
    // Failing matters here: opening a path that is gone must end in a notice, before anybody is
    // asked about the open project.
    readText: async (path) => {
      const text = disk.get(path);
      if (text === undefined) throw new Error("It isn't there any more.");
      return text;
    },
    openProject: absent,
    // The hook runs when the text is made already but not on the disk yet. A change made in it is
    // in the history and not in this file.
    saveProject: async ({ filePath, suggestedName, text }) => {
      const path = filePath ?? `/${called ?? suggestedName}`;
      written();
      disk.set(path, text);
      return { path, name: path.slice(1) };
    },
    // The copy arrives as a Blob and is kept as text, so that it can be parsed like a file; null
    // clears it.
    autosave: async (text) => {
      copy = text instanceof Blob ? await text.text() : (text ?? null);
    },
    autosaveRead: async () => (copy === null ? null : { text: copy, modified: 1 }),
    writeGenerated: absent,
    exportBegin: absent,
    exportWrite: async () => undefined,
    exportEnd: absent,
    exportAbort: async () => undefined,
  },
} satisfies VembleDesktop;

const scene: MediaItem = {
  ...{ id: "a", kind: "video", path: "/scene.mp4", name: "scene.mp4", size: 5, modified: 1 },
  ...{ duration: 2, width: 64, height: 36, fps: 24, hasAudio: false },
};

/**
 * A test may dispose of its session earlier, to play a restart: the second call at the end finds
 * nothing open and does nothing.
 */
function start() {
  const session = createSession(
    async () => createEditor,
    () => undefined,
  );
  onTestFinished(session.dispose);
  // Asked anew each time, since opening another project replaces the editor.
  const open = () => session.editor.get()!;
  return {
    ...session,
    open,
    mark: () =>
      open().change((project) => ({
        ...project,
        markers: [...project.markers, createMarker(5, project.markers.length)],
      })),
  };
}

/**
 * Null for no text at all, which differs from 0 for a project without markers.
 */
const marksIn = (text: string | null | undefined) => (text ? parseProject(text).markers.length : null);

beforeEach(() => {
  disk.clear();
  asked.length = 0;
  localStorage.clear();
  copy = null;
  written = () => {};
  called = null;
});

test("only what was written counts as saved, and the rest has a safety copy", async () => {
  const kivo = start();
  await kivo.start(createProject("a/b:c"));
  kivo.mark();
  // The second marker is set during the first save: the file gets 1, the history holds 2, and so
  // the copy is written with 2.
  written = kivo.mark;
  expect(await kivo.doors.save()).toBe(true);
  expect([...disk.keys()]).toEqual(["/a-b-c.vemblekivo"]);
  expect([marksIn(disk.get("/a-b-c.vemblekivo")), marksIn(copy)]).toEqual([1, 2]);
  expect(kivo.open().history.isSaved).toBe(false);
  // Without a change during the write, the next save holds everything and removes the copy.
  written = () => {};
  await kivo.doors.save();
  expect([marksIn(disk.get("/a-b-c.vemblekivo")), copy]).toEqual([2, null]);
  expect(kivo.open().history.isSaved).toBe(true);
});

test("a safety copy that is still being written when its film is saved doesn't stay behind", async () => {
  const kivo = start();
  await kivo.start(createProject("Mine"));
  kivo.mark();
  // Not awaited, so that the save overtakes it. Either the copy sees that the project is saved and
  // isn't written, or it is written and then removed.
  const copying = kivo.keep();
  await kivo.doors.save();
  await copying;
  expect([marksIn(disk.get("/Mine.vemblekivo")), copy]).toEqual([1, null]);
});

test("a film is called like the file that the user names, also in the file and after undo", async () => {
  const kivo = start();
  await kivo.start(createProject("Untitled Full"));
  kivo.mark();
  // It differs from the proposed "Untitled Full.vemblekivo", so the film is renamed and its file
  // written a second time with the new name inside.
  called = "Salt trailer.vemblekivo";
  expect(await kivo.doors.save()).toBe(true);
  const { history } = kivo.open();
  expect([history.doc.name, history.isSaved]).toEqual(["Salt trailer", true]);
  expect(parseProject(disk.get("/Salt trailer.vemblekivo")!).name).toBe("Salt trailer");
  expect(await kivo.doors.save()).toBe(true);
  // Undo takes back the marker but not the name, because the renaming amends all steps and is none
  // itself.
  history.undo();
  expect([history.doc.name, history.doc.markers]).toEqual(["Salt trailer", []]);
});

test("another project takes the place of an unsaved one only after a question", async () => {
  disk.set("/other.vemblekivo", serializeProject(createProject("Other")));
  const kivo = start();
  await kivo.start(createProject("Mine"));
  kivo.mark();
  const mine = kivo.open();

  answers.push("cancel", "cancel", "cancel");
  await kivo.doors.open("/other.vemblekivo");
  await kivo.doors.close();
  await kivo.doors.startNew();
  expect(kivo.open()).toBe(mine);
  // The reading fails before the question, so there are three questions and not four.
  await kivo.doors.open("/gone.vemblekivo");
  expect(asked.splice(0)).toEqual(Array(3).fill("Save changes to “Mine”?"));

  answers.push("save");
  await kivo.doors.open("/other.vemblekivo");
  expect(marksIn(disk.get("/Mine.vemblekivo"))).toBe(1);
  expect(kivo.open().history.doc.name).toBe("Other");
  // The newest comes first: "Mine" was remembered when it was saved, "Other" after it had taken
  // its place.
  expect(kivo.recent.get().map(({ name }) => name)).toEqual(["Other", "Mine"]);
});

test("what is changed while a film is saved for closing is saved, too", async () => {
  const kivo = start();
  await kivo.start(createProject("Mine"));
  kivo.mark();
  written = () => {
    // The hook takes itself away first. Closing saves until nothing is unsaved, and a new marker
    // in each write would never let that end.
    written = () => {};
    kivo.mark();
  };
  answers.push("save");
  await kivo.doors.close();
  expect([marksIn(disk.get("/Mine.vemblekivo")), kivo.editor.get(), copy]).toEqual([2, null, null]);
});

test("of two films that are being opened the one that was chosen last shows, however slow the disk of the other is", async () => {
  const host = globalThis.vembleDesktop!.kivo!;
  const { stat } = host;
  onTestFinished(() => void Object.assign(host, { stat }));
  let find = () => {};
  // Resolved by hand, which holds the search for the slow film's media until the quick one is
  // showing.
  const found = new Promise<null[]>((resolve) => {
    find = () => resolve([null]);
  });
  Object.assign(host, { stat: () => found });
  disk.set("/slow.vemblekivo", serializeProject({ ...createProject("Slow"), media: [scene] }));
  disk.set("/quick.vemblekivo", serializeProject(createProject("Quick")));
  const kivo = start();
  const slow = kivo.doors.open("/slow.vemblekivo");
  await kivo.doors.open("/quick.vemblekivo");
  // Only now can the slow one go on. Its order is 1 while the count is at 2, so it gives up
  // without a question.
  find();
  await slow;
  expect(kivo.open().history.doc.name).toBe("Quick");
});

test("a film that is opened again while it is open shows what was just saved, and loses nothing done meanwhile", async () => {
  const kivo = start();
  await kivo.start(createProject("Mine"));
  await kivo.doors.save();
  kivo.mark();
  // The text read from the disk has no marker yet. Saving for the question writes 1, which makes
  // that text the older one, and the open project stays.
  answers.push("save");
  await kivo.doors.open("/Mine.vemblekivo");
  expect([marksIn(disk.get("/Mine.vemblekivo")), kivo.open().history.doc.markers.length]).toEqual([1, 1]);

  disk.set("/other.vemblekivo", serializeProject(createProject("Other")));
  const opening = kivo.doors.open("/other.vemblekivo");
  // Set while the other film is still being opened. The question comes only after the search, so
  // it notices this marker, too.
  kivo.mark();
  answers.push("cancel");
  await opening;
  expect([kivo.open().history.doc.name, asked.length]).toEqual(["Mine", 2]);
});

test("a film that somebody else has changed is replaced only after a question", async () => {
  const path = "/shared.vemblekivo";
  disk.set(path, serializeProject(createProject("Shared")));
  const kivo = start();
  await kivo.doors.open(path);
  kivo.mark();
  // The file still holds the text that was opened, so nobody is asked.
  expect(await kivo.doors.save()).toBe(true);
  const theirs = serializeProject(createProject("Theirs"));
  disk.set(path, theirs);
  kivo.mark();
  answers.push("cancel");
  expect(await kivo.doors.save()).toBe(false);
  expect(disk.get(path)).toBe(theirs);
  expect(asked.splice(0).at(-1)).toBe(
    "“shared.vemblekivo” was changed outside this window since you opened it.",
  );
  // The refused save left the remembered sum as it was, so the question comes again; this time
  // their text is replaced.
  answers.push("save");
  expect(await kivo.doors.save()).toBe(true);
  expect(marksIn(disk.get(path))).toBe(2);
});

test("unsaved work is offered at each start until it is restored or discarded", async () => {
  const first = start();
  await first.start(createProject("First"));
  first.mark();
  await first.keep();
  // Ends without saving or discarding, as a closed window would: the copy stays for the next
  // start.
  first.dispose();

  const second = start();
  await second.start(createProject("Second"));
  second.mark();
  await second.keep();
  second.dispose();

  const third = start();
  // Opening and closing an empty project removes the host's copy, yet both earlier films must
  // still be offered.
  await third.doors.startNew();
  await third.doors.close();
  const names = () => third.kept.get().map(({ name }) => name);
  expect(names().sort()).toEqual(["First", "Second"]);
  await third.restore(third.kept.get().find(({ name }) => name === "First")!);
  // A restored project is in no file: it counts as unsaved and has its own copy before it leaves
  // the list.
  expect([third.open().history.isSaved, marksIn(copy)]).toEqual([false, 1]);
  await third.discardKept(third.kept.get()[0]!);
  expect(names()).toEqual([]);
});

test("a file that was written anew while its film is open is read again, in all steps", async () => {
  const kivo = start();
  await kivo.start({ ...createProject("Trailer"), media: [scene] });
  const { history } = kivo.open();
  kivo.mark();
  const host = globalThis.vembleDesktop!.kivo!;
  const { stat } = host;
  onTestFinished(() => void Object.assign(host, { stat }));
  // Another size and time than the scene was made with: 9 and 2 instead of 5 and 1.
  Object.assign(host, {
    stat: async () => [{ path: "/scene.mp4", name: "scene.mp4", size: 9, modified: 2 }],
  });
  await followMedia(kivo.open());
  const file = () => history.doc.media.map(({ size, modified, missing }) => [size, modified, missing]);
  expect(file()).toEqual([[9, 2, false]]);
  history.undo();
  expect(file()).toEqual([[9, 2, false]]);
  // The marker was the only step. What was read again from the file has added none.
  expect(history.canUndo).toBe(false);
  // With nothing new on the disk the very same record must stay, not an equal one.
  const { doc } = history;
  await followMedia(kivo.open());
  expect(history.doc).toBe(doc);
});
