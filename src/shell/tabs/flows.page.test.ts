/*
 * Runs opening, saving, restoring and closing of designs against a pretend desktop whose disk and
 * safety copies are maps in memory. A test queues the user's answers first, since the host takes
 * one from the front of the queue for each question, and then compares files, copies, tabs and
 * verdicts. Real readers and writers turn designs into files and back, so a background colour
 * serves as the mark by which one version is told from another. Tabs, maps and lists are shared by
 * the tests and emptied before each one. Methods that a test puts on the host stay there unless
 * that test takes them back.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { expectComplaints } from "../../../tests/page/expected-complaints.ts";
import { addUnfinished, askBeforeEnding } from "../../base/unfinished-work.ts";
import { createBrowserFallback } from "../../bridge/browser-fallback.ts";
import type { VembleDesktop } from "../../bridge/channels.ts";
import type { AutosaveEntry } from "../../bridge/records.ts";
import { designFromArtboards, updateArtboard } from "../../design/document.ts";
import { readDesignFile, writeDesignFile } from "../../formats/design-files.ts";
import { listVembleVersions } from "../../store/local-store.ts";
import { type StudioApp, studioApps } from "../apps.ts";
import { setPrefs } from "../preferences.ts";
import { closeShellDialog, openShellDialog, shell } from "../shell.ts";
import { connectApp } from "./app-tabs.ts";
import { answerCloseRequest, closeApp, closeDesignTab } from "./close.ts";
import { openFile, openPaths } from "./open.ts";
import { copiesToOffer, restoreCopies } from "./restore.ts";
import { copyNow, keepCopy } from "./safety-copies.ts";
import { saveDesignTab } from "./save.ts";
import { activate, findTab, liveDesign, openDesignTab, removeTab, setLive, tabOfFile } from "./tabs.ts";

expectComplaints(/^VembleProjectFileError/);

/** A host whose disk is a map, and whose user answers what the test puts there */
const disk = new Map<string, Blob>();
/**
 * Safety copies by the id of their tab, or of the tab that a restored copy will become.
 */
const copies = new Map<string, Blob>();
/**
 * Places of the buttons, counted from 0, in the order of the questions. What a number means
 * depends on the question: for unsaved changes 0 saves, 1 discards and 2 stops the closing.
 */
const answers: number[] = [];
const asked: string[] = [];
const verdicts: string[] = [];
/**
 * Called as a file is about to reach the disk, so that a test can act in the middle of a save.
 */
let written: () => void = () => undefined;

/** Each file has a time of its own, as on a disk. */
const times: Blob[] = [];
/**
 * The place in the list is the time: one Blob keeps its number, and a Blob with the same content
 * but newly written gets a later one. The list isn't emptied between tests, so numbers are never
 * used twice. The first is 0, which `openNewer` takes for no time at all.
 */
const timeOf = (file: Blob): number => {
  if (!times.includes(file)) times.push(file);
  return times.indexOf(file);
};

const host: VembleDesktop = {
  ...createBrowserFallback(),
  // The user accepts the proposed name, so a design called Moth lands at “/Moth.vemble” unless a
  // test answers otherwise.
  chooseSaveFile: async ({ suggestedName = "" }) => ({ path: `/${suggestedName}`, name: suggestedName }),
  saveFile: async ({ filePath, data }) => {
    // Comes before the disk changes: whatever the hook does still meets the old file, while the
    // data of this save is already fixed.
    written();
    disk.set(filePath!, data as Blob);
    return { path: filePath!, name: filePath!.slice(1) };
  },
  readFile: async (path) => {
    const data = disk.get(path);
    // A missing file has to fail as on a disk, since callers tell “gone” from “changed” by it.
    if (!data) throw new Error("It isn't there any more.");
    return { path, name: path.slice(1), size: data.size, modified: timeOf(data), data };
  },
  confirm: async ({ message }) => {
    asked.push(message);
    // With an empty queue this gives undefined, which is none of the buttons, so a test has to
    // queue an answer for each question it expects.
    return answers.shift()!;
  },
  autosave: {
    // `set` gives back the map, so `has` answers true once the copy is in it.
    write: async (id, content) => copies.set(id, content as Blob).has(id),
    describe: async () => undefined,
    remove: async (id) => void copies.delete(id),
    list: async () => [],
    onFoundLate: () => () => undefined,
    setAside: async (id) => `/aside/${id}`,
  },
  approveClose: () => void verdicts.push("approve"),
  cancelClose: () => void verdicts.push("cancel"),
};
// The imports above have run by now, but no test has. Tests change single methods on this same
// object, which the code under test then finds.
globalThis.vembleDesktop = host;

const page = { name: "Page", width: 10, height: 10, background: "#ffffff" };
const open = (title: string) => openDesignTab({ doc: designFromArtboards([page]), title });
/**
 * Replaces the live document with one that differs in the active artboard's colour only. The title
 * is handed on unchanged, because `setLive` takes both together.
 */
const edit = (id: string, background: string) => {
  const { doc, title } = liveDesign(id);
  const next = updateArtboard(doc, doc.activeArtboardID, (board) => ({ ...board, background }));
  setLive(id, { doc: next, title });
};
/**
 * Reads the bytes that were written, not the live document, so a comparison also shows which
 * moment of the design was saved.
 */
const background = async (file: Blob) => (await readDesignFile("a.vemble", file)).doc.artboards[0].background;

beforeEach(() => {
  for (const { id } of shell.get().tabs) removeTab(id);
  // Emptied in place, because the host's methods hold on to these very lists.
  for (const list of [answers, asked, verdicts]) list.length = 0;
  disk.clear();
  copies.clear();
  written = () => undefined;
});

test("a preference chosen before the stored ones arrived loses none of them", async () => {
  localStorage.setItem("vemble-desktop-prefs", JSON.stringify({ accent: "mint", autosave: 10 }));
  // Stored autosave 10 meets the chosen 2: the choice wins, and the accent, which the call doesn't
  // name, has to survive.
  await setPrefs({ autosave: 2 });
  expect(await host.prefs.get()).toEqual({ accent: "mint", autosave: 2 });
});

test("a drag tells the screen once that the design has changed", () => {
  const id = open("Moth");
  const heard = vi.fn();
  const stop = shell.subscribe(heard);
  // Nine edits may be heard once: the first turns the tab dirty, and the other eight change
  // nothing that listeners are told about.
  for (let step = 0; step < 9; step++) edit(id, `#11111${step}`);
  stop();
  expect([heard.mock.calls.length, findTab(id)!.dirty]).toEqual([1, true]);
});

test.each(["saveFile", "readFile"] as const)(
  "what is edited while a save runs stays unsaved, and safe: %s",
  async (moment) => {
    const id = open("Moth");
    edit(id, "#111111");
    // Taken before the spy replaces the method; looked up later, it would be the spy itself.
    const call = host[moment] as (...values: unknown[]) => Promise<never>;
    vi.spyOn(host, moment).mockImplementationOnce((...values: unknown[]) => {
      // The call starts first and the edit follows before its answer arrives, so the save carries
      // #111111 while the design has moved on to #222222.
      const answer = call(...values);
      edit(id, "#222222");
      return answer;
    });
    expect(await saveDesignTab(id)).toBe(true);
    // The file has what was there when the save began, and the later colour is held by the copy.
    expect([await background(disk.get("/Moth.vemble")!), await background(copies.get(id)!)]).toEqual([
      "#111111",
      "#222222",
    ]);
    expect(findTab(id)).toMatchObject({ dirty: true, filePath: "/Moth.vemble" });
    // A second save with no edit in between catches up: the tab is clean and its copy goes.
    await saveDesignTab(id);
    expect([findTab(id)!.dirty, copies.size]).toEqual([false, 0]);
  },
);

test("what is edited while a design is saved for closing is saved, too", async () => {
  const id = open("Moth");
  edit(id, "#111111");
  written = () => {
    // Disarms itself before it edits, or the save that follows would meet yet another edit.
    written = () => undefined;
    edit(id, "#222222");
  };
  // 0 saves. The edit falls into that save, so closing has to save once more before the tab and
  // its copy may go.
  answers.push(0);
  expect(await closeDesignTab(id)).toBe(true);
  expect([findTab(id), await background(disk.get("/Moth.vemble")!), copies.size]).toEqual([
    undefined,
    "#222222",
    0,
  ]);
});

test("a design that is back at what its file holds leaves no older copy behind", async () => {
  const id = open("Moth");
  await saveDesignTab(id);
  const { doc } = liveDesign(id);
  edit(id, "#111111");
  await copyNow(id);
  expect(copies.size).toBe(1);
  // Puts back the very document that was saved, which makes the design clean again, and reports it
  // as an edit would.
  const undo = () => keepCopy(id, setLive(id, { doc, title: "Moth" }));
  undo();
  await vi.waitUntil(() => copies.size === 0);

  edit(id, "#222222");
  // Here the undo comes while the copy is being written. The copy lands after the design is clean,
  // so `copyNow` has to look again once the writing is done.
  vi.spyOn(host.autosave, "write").mockImplementationOnce(async (_, content) => {
    undo();
    return copies.set(id, content as Blob).has(id);
  });
  await copyNow(id);
  expect(copies.size).toBe(0);
});

test("a copy that is written during the first save names the file", async () => {
  const id = open("Moth");
  edit(id, "#111111");
  // The host's own `write` ignores its third argument, the copy's particulars; the spy records it.
  const write = vi.spyOn(host.autosave, "write");
  let copy: Promise<boolean> | undefined;
  written = () => {
    copy = copyNow(id);
  };
  // `copy` is itself a promise, so this waits both for the copying to start and for it to end.
  await Promise.all([saveDesignTab(id), vi.waitUntil(() => copy)]);
  // The tab has no path yet at that moment, but a copy without one would come back as a design
  // that has no file.
  expect(write.mock.calls[0][2]).toMatchObject({ title: "Moth", filePath: "/Moth.vemble" });
});

test("a name that is typed over the proposed one names the design", async () => {
  const id = open("Instagram portrait");
  await saveDesignTab(id);
  expect(findTab(id)!.title).toBe("Instagram portrait");
  const named = { path: "/Moth.vemble", name: "Moth.vemble" };
  vi.spyOn(host, "chooseSaveFile").mockResolvedValueOnce(named);
  // With `true` the place is asked for again although the design has a file. The title follows the
  // chosen name, both in the tab and in the live design.
  await saveDesignTab(id, true);
  expect([findTab(id)!.title, liveDesign(id).title]).toEqual(["Moth", "Moth"]);
});

test("the file that was opened stays among the versions when it is first saved over", async () => {
  disk.set(
    "/Owl.vemble",
    await writeDesignFile(designFromArtboards([{ ...page, background: "#333333" }]), "Owl"),
  );
  await openPaths(["/Owl.vemble"]);
  const { id } = tabOfFile("/Owl.vemble")!;
  // The first save replaces #333333, the second replaces #111111. Only the opened file is kept as
  // a version; what this session wrote a moment ago isn't.
  for (const colour of ["#111111", "#222222"]) {
    edit(id, colour);
    await saveDesignTab(id);
  }
  const versions = await listVembleVersions("/Owl.vemble");
  expect(versions.map(({ document }) => document.artboards[0].background)).toEqual(["#333333"]);
});

test("a file that somebody else has changed is replaced only when the user says so", async () => {
  const id = open("Moth");
  edit(id, "#111111");
  await saveDesignTab(id);
  // A new Blob, and so a new time on the disk, which is how the save can notice that the file
  // isn't the one it wrote.
  const theirs = await writeDesignFile(designFromArtboards([{ ...page, background: "#333333" }]), "Moth");
  disk.set("/Moth.vemble", theirs);
  edit(id, "#222222");
  // 3 gives up the save: it answers false and their file stays.
  answers.push(3);
  expect(await saveDesignTab(id)).toBe(false);
  expect(disk.get("/Moth.vemble")).toBe(theirs);
  // 2 keeps both: the user's design stays dirty and lets go of the path, and their file opens in a
  // tab of its own.
  answers.push(2);
  await saveDesignTab(id);
  expect(shell.get().tabs.map(({ filePath, dirty }) => [filePath, dirty])).toEqual([
    [null, true],
    ["/Moth.vemble", false],
  ]);
  expect(await background(disk.get("/Moth.vemble")!)).toBe("#333333");
});

test("a design that another program writes while it opens shows what that wrote", async () => {
  const [old, newer] = await Promise.all(
    ["#333333", "#444444"].map(async (colour) =>
      writeDesignFile(designFromArtboards([{ ...page, background: colour }]), "Moth"),
    ),
  );
  disk.set("/Moth.vemble", newer);
  // The reading gets the old content with a time of -1, which no file on this disk has, so
  // `openNewer` is bound to find a change.
  const early = { ...(await host.readFile("/Moth.vemble")), modified: -1, data: old };
  Object.assign(host, { lendFile: vi.fn(host.readFile).mockResolvedValueOnce(early) });
  onTestFinished(() => void Object.assign(host, { lendFile: undefined }));
  const shown = () => liveDesign(tabOfFile("/Moth.vemble")!.id).doc.artboards[0].background;
  await openPaths(["/Moth.vemble"]);
  expect(shown()).toBe("#333333");
  // The newer file is taken only after its time has stayed the same for a rest of 500 ms, hence
  // the longer patience.
  await vi.waitUntil(() => shown() === "#444444", { timeout: 10_000 });
  // The newer content replaces the tab that showed the old one instead of joining it.
  expect(shell.get().tabs.length).toBe(1);
});

test("a design that was opened from a mail is saved to a place where it stays", async () => {
  disk.set("/tmp/Moth.vemble", await writeDesignFile(designFromArtboards([page]), "Moth"));
  const { info } = host;
  // `homeOf` gives null for a path that starts with one of these folders, so the tab opens with no
  // file and its first save asks for a place.
  Object.assign(host, { info: async () => ({ ...(await info()), passingFolders: ["/tmp/"] }) });
  onTestFinished(() => void Object.assign(host, { info }));
  await openPaths(["/tmp/Moth.vemble"]);
  const [{ id, filePath }] = shell.get().tabs;
  expect(filePath).toBeNull();
  await saveDesignTab(id);
  expect(findTab(id)!.filePath).toBe("/Moth.vemble");
});

test("two tabs never share a file", async () => {
  const first = open("Moth");
  await saveDesignTab(first);
  const second = open("Moth");
  // The second Moth is offered the same path. 1 declines, and the save answers false without
  // touching the first tab's file.
  answers.push(1);
  expect(await saveDesignTab(second)).toBe(false);
  expect(asked).toEqual(["“Moth.vemble” is open in another tab."]);

  const data = disk.get("/Moth.vemble")!;
  const file = { path: "/Moth.vemble", name: "Moth.vemble", data };
  // The file is open already, so both calls only bring its tab to the front.
  await Promise.all([openFile(file), openFile(file)]);
  expect([shell.get().tabs.length, shell.get().active]).toEqual([2, first]);
  removeTab(first);
  // Now no tab has it, and both calls start reading. The one that finishes second has to look
  // again after reading; without that there would be three tabs.
  await Promise.all([openFile(file), openFile(file)]);
  expect(shell.get().tabs.length).toBe(2);
});

test("a restored design takes its file from an unchanged tab, and leaves it to a changed one", async () => {
  const text = await writeDesignFile(designFromArtboards([page]), "Moth");
  const entry = (id: string): AutosaveEntry => ({
    id,
    text,
    modified: 0,
    title: "Moth",
    filePath: "/Moth.vemble",
  });
  // An unchanged tab with the same path holds nothing that the disk lacks, so the copy may take
  // its place.
  const opened = openDesignTab({ doc: designFromArtboards([page]), title: "Moth", filePath: "/Moth.vemble" });
  await restoreCopies([entry("copy-one")]);
  expect(shell.get().tabs.map(({ id, filePath, dirty }) => [id, filePath, dirty])).toEqual([
    ["copy-one", "/Moth.vemble", true],
  ]);
  expect(findTab(opened)).toBeUndefined();
  const setAside = vi.spyOn(host.autosave, "setAside");
  // “copy-one” is dirty and keeps the path, so “copy-two” opens with none. A lone brace is no
  // design: that copy is set aside, not deleted, and opens no tab.
  await restoreCopies([entry("copy-two"), { ...entry("broken"), text: new Blob(["{"]) }]);
  expect(shell.get().tabs.map(({ filePath }) => filePath)).toEqual(["/Moth.vemble", null]);
  expect(setAside).toHaveBeenCalledWith("broken");
});

test.each([
  ["a cloud has brought since", true],
  ["lies on a disk that was away when it came back", false],
])("a restored design asks before it replaces what %s", async (_, isThere) => {
  const text = await writeDesignFile(designFromArtboards([page]), "Moth");
  if (isThere) disk.set("/Moth.vemble", text);
  // What the copy remembers of its file. It is the only measure for a later save, whether or not
  // the file could be found when the design came back.
  const file = { size: text.size, modified: timeOf(text) };
  await restoreCopies([{ id: "copy", text, modified: 0, title: "Moth", filePath: "/Moth.vemble", file }]);
  const theirs = await writeDesignFile(designFromArtboards([{ ...page, background: "#333333" }]), "Moth");
  disk.set("/Moth.vemble", theirs);
  // Their file has another time than the remembered one, so the save asks, and 3 leaves the file
  // alone.
  answers.push(3);
  expect(await saveDesignTab("copy")).toBe(false);
  expect(disk.get("/Moth.vemble")).toBe(theirs);
});

test("copies that are found late are offered once, and never those of open designs", async () => {
  const entry = (id: string, modified: number): AutosaveEntry => ({ id, text: new Blob(), modified });
  const found = [entry("early", 1)];
  // Gives the same list each time, so what is pushed later shows up in the next answer.
  vi.spyOn(host.autosave, "list").mockImplementation(async () => found);
  const offered = async () => (await copiesToOffer()).map(({ id }) => id);
  expect(await offered()).toEqual(["early"]);
  // The copy of the open design is the newest and is still left out. The other two come newest
  // first, 3 before 2, and “early” isn't offered again.
  found.push(entry(open("Moth"), 4), entry("late", 2), entry("later", 3));
  expect(await offered()).toEqual(["later", "late"]);
  expect(await offered()).toEqual([]);
});

test("a file that was saved after its copy opens as it is, and the copy only with work of its own", async () => {
  const older = await writeDesignFile(designFromArtboards([page]), "Moth");
  const newer = await writeDesignFile(designFromArtboards([{ ...page, background: "#111111" }]), "Moth");
  // Gives no `modified`, so `openNewer` returns at once and no tab is followed up in the
  // background.
  Object.assign(host, { readFile: async (path: string) => ({ path, name: "Moth.vemble", data: newer }) });
  const restore = async (id: string, text: Blob) => {
    copies.set(id, text);
    await restoreCopies([
      { id, text, modified: 0, title: "Moth", filePath: "/Moth.vemble", fileIsNewer: true },
    ]);
    return shell.get().tabs.map(({ title, filePath }) => [title, filePath]);
  };
  // The copy holds the same as the file: the file opens and the copy is dropped.
  expect(await restore("same", newer)).toEqual([["Moth", "/Moth.vemble"]]);
  expect(copies.size).toBe(0);
  // This copy differs, so it opens beside the file under a title of its own, and without a path,
  // since saving it there would replace the newer file.
  expect(await restore("other", older)).toEqual([
    ["Moth", "/Moth.vemble"],
    ["Moth (restored)", null],
  ]);
});

test("of several designs the first comes to the front, and stays there while the others come", async () => {
  const text = await writeDesignFile(designFromArtboards([page]), "Moth");
  const entry = (id: string): AutosaveEntry => ({ id, text, modified: 0, title: id });
  // The broken copy opens nothing and so doesn't count as the first; “newest” comes to the front
  // and “older” stays behind it.
  await restoreCopies([{ ...entry("broken"), text: new Blob(["{"]) }, entry("newest"), entry("older")]);
  expect([shell.get().active, shell.get().tabs.length]).toEqual(["newest", 2]);
  Object.assign(host, { readFile: async (path: string) => ({ path, name: path, data: text }) });
  // `openInTurn` passes `behind` as false for the first path and, once that has opened, as true
  // for the second.
  await openPaths(["/one.vemble", "/two.vemble"]);
  expect(tabOfFile("/one.vemble")?.id).toBe(shell.get().active);
});

test("a studio that closes while files are still opening finds them at the next start", async () => {
  const text = await writeDesignFile(designFromArtboards([page]), "Moth");
  let arrive: () => void = () => undefined;
  const arrives = new Promise<void>((resolve) => {
    arrive = resolve;
  });
  const readFile = async (path: string) => {
    if (path === "/slow.vemble") await arrives;
    return { path, name: path, data: text };
  };
  Object.assign(host, { readFile });
  // The second path hangs, so the third hasn't been started. All three are in `openingPaths` from
  // the beginning, which is what the session is filled from besides the tabs.
  const opened = openPaths(["/one.vemble", "/slow.vemble", "/two.vemble"]);
  await vi.waitUntil(() => tabOfFile("/one.vemble"));
  const session = async () => (await host.prefs.get()).lastSession;
  await answerCloseRequest("close");
  expect(await session()).toEqual(["/one.vemble", "/slow.vemble", "/two.vemble"]);
  arrive();
  await opened;
  // Once opened, a path has left `openingPaths` and counts only through its tab; with the tab
  // closed it drops out of the session.
  removeTab(tabOfFile("/slow.vemble")!.id);
  await answerCloseRequest("close");
  expect(await session()).toEqual(["/one.vemble", "/two.vemble"]);
});

test("every way of closing ends in one answer", async () => {
  const id = open("Moth");
  edit(id, "#111111");
  // 2 stops the first closing. 0 chooses to save, but the disk is full, which has to stop the
  // second one as well.
  answers.push(2, 0, 1);
  await answerCloseRequest("close");
  const { saveFile } = host;
  Object.assign(host, { saveFile: async () => Promise.reject(new Error("The disk is full.")) });
  await answerCloseRequest("close");
  Object.assign(host, { saveFile });
  // The relaunch leaves the work in its copy without a question, and the tab isn't closed beside
  // it. So the 1 is left for the last closing, which discards the copy.
  await Promise.all([answerCloseRequest("relaunch"), closeDesignTab(id)]);
  expect(await background(copies.get(id)!)).toBe("#111111");
  await answerCloseRequest("close");
  expect(verdicts).toEqual(["cancel", "cancel", "approve", "approve"]);
  expect([shell.get().tabs.length, copies.size, disk.size]).toEqual([1, 0, 0]);
});

test("a save on a disk that hangs doesn't hold the window, and the work stays in its copy", async () => {
  const id = open("Moth");
  edit(id, "#111111");
  let wake = () => {};
  // Hides the map of the same name: here the disk is a promise that settles when the test wakes
  // it.
  const disk = new Promise<void>((resolve) => {
    wake = resolve;
  });
  vi.spyOn(host, "saveFile").mockImplementationOnce(() => disk.then(() => null));
  const saving = saveDesignTab(id);
  await vi.waitUntil(() => vi.mocked(host.saveFile).mock.calls.length);
  // Only `setTimeout` is faked, so that the patience with the disk can run out at once while other
  // work goes on as usual.
  vi.useFakeTimers({ toFake: ["setTimeout"] });
  onTestFinished(() => void vi.useRealTimers());
  // 0 goes on waiting, which stops the closing; 1 closes although the save hasn't ended.
  answers.push(0, 1);
  for (const _ of [0, 1]) {
    const answer = answerCloseRequest("close");
    await vi.advanceTimersByTimeAsync(8000);
    // The patience is over by now, and what follows the question needs real timers to finish.
    vi.useRealTimers();
    await answer;
    vi.useFakeTimers({ toFake: ["setTimeout"] });
  }
  expect([verdicts, asked]).toEqual([["cancel", "approve"], Array(2).fill("A design is still being saved.")]);
  expect(await background(copies.get(id)!)).toBe("#111111");
  // Lets the save end inside this test, so that it can't reach into the next one.
  wake();
  await saving;
});

test("a design that is closed on a disk that hangs can be left, and its copy stays also when the disk wakes", async () => {
  const id = open("Moth");
  edit(id, "#111111");
  let wake = () => {};
  const disk = new Promise<void>((resolve) => {
    wake = resolve;
  });
  const save = vi.spyOn(host, "saveFile").mockImplementationOnce(({ filePath = "" }) => {
    // The save under way carries #111111, so this colour is never part of it and exists only in
    // the design and its copy.
    edit(id, "#222222");
    return disk.then(() => ({ path: filePath, name: filePath }));
  });
  // The method may still be the spy of an earlier test with its calls on record, and the wait
  // below must see this test's call.
  save.mockClear();
  vi.useFakeTimers({ toFake: ["setTimeout"] });
  onTestFinished(() => void vi.useRealTimers());
  answers.push(0, 1);
  const closing = closeDesignTab(id);
  await vi.waitUntil(() => save.mock.calls.length);
  await vi.advanceTimersByTimeAsync(8000);
  vi.useRealTimers();
  expect([await closing, findTab(id), asked.at(-1)]).toEqual([
    true,
    undefined,
    "A design is still being saved.",
  ]);
  // The save succeeds after its tab has gone. Clearing the copy then, as a finished save normally
  // does, would lose #222222.
  wake();
  await saveDesignTab(id);
  expect(await background(copies.get(id)!)).toBe("#222222");
});

test("an import that runs behind the studio is broken off only after a question", async () => {
  let end = () => {};
  const work = new Promise<void>((resolve) => {
    end = resolve;
  });
  const about = { message: "Still importing.", detail: "", goOn: "Keep importing", stop: "Stop" };
  // Counts as unfinished until `work` settles.
  const importing = askBeforeEnding(about, work);
  answers.push(0, 1);
  await answerCloseRequest("close");
  // Unlike a dirty design, an import has no copy to come back from, so a relaunch asks about it,
  // too.
  await answerCloseRequest("relaunch");
  end();
  await importing;
  // The work has ended, so this closing asks nothing, and two questions stand against three
  // verdicts.
  await answerCloseRequest("close");
  expect([verdicts, asked]).toEqual([["cancel", "approve", "approve"], Array(2).fill("Still importing.")]);
});

test("what opens while a dialog holds unkept work waits beside its tab", () => {
  const worked = open("Worked on");
  // `holdsTab` keeps the active tab in front until `end` is called: a new tab is added and
  // `activate` has no effect.
  const end = addUnfinished({ message: "", detail: "", goOn: "", stop: "", holdsTab: true });
  const other = open("Other");
  activate(other);
  expect([shell.get().active, shell.get().tabs.length]).toEqual([worked, 2]);
  end();
  activate(other);
  expect(shell.get().active).toBe(other);
});

test("an app is asked about its work, and loses none of it while the closing can still be stopped", async () => {
  const did: string[] = [];
  const row = {
    id: "film",
    name: "Film",
    files: { name: "Film", endings: ["film"] },
    unsaved: "Unsaved film.",
  };
  // The list is read-only to others, and the row has just the fields that this test needs, hence
  // the casts; it is popped again at the end.
  (studioApps as StudioApp[]).push(row as Partial<StudioApp> as StudioApp);
  onTestFinished(() => void (studioApps as StudioApp[]).pop());
  Object.assign(host, { readFile: async (path: string) => ({ path, name: path, data: new Blob(["cut"]) }) });
  openShellDialog("restore", []);
  // The app is shown before it has connected, so the opening stays pending until `connectApp`
  // hands over a way to open the file.
  const opened = openPaths(["/trailer.film"]);
  await vi.waitUntil(() => shell.get().active === "film");
  expect(shell.get().dialog?.id).toBe("restore");
  closeShellDialog();
  connectApp("film", {
    dirty: () => true,
    title: () => "Trailer",
    // `push` gives the new length, which is at least 1, so the save reports success.
    save: async () => Boolean(did.push("save")),
    discard: () => did.push("discard"),
    open: async ({ data }) => did.push(await data.text()),
  });
  await opened;
  edit(open("Moth"), "#111111");
  // First closing: 1 discards the film, 2 stops at Moth. Second closing: 1 for both.
  answers.push(1, 2, 1, 1);
  await answerCloseRequest("close");
  // `discard` isn't among the deeds although it was chosen: it has to wait until no later question
  // can stop the closing. The splice also empties the list.
  expect([asked.splice(0), did, verdicts]).toEqual([
    ["Save changes to “Trailer”?", "Save changes to “Moth” before closing?"],
    ["cut"],
    ["cancel"],
  ]);
  await answerCloseRequest("close");
  expect([did, verdicts]).toEqual([
    ["cut", "discard"],
    ["cancel", "approve"],
  ]);
  // Closing the app alone asks as well; 0 saves, and the app leaves the shell.
  answers.push(0);
  await closeApp("film");
  expect([did.at(-1), shell.get().apps]).toEqual(["save", []]);
});
