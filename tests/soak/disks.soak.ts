/*
 * Checks that the studio speaks up and keeps its work when a disk fails under it. Small disks in
 * memory are mounted, then filled, locked or detached while the window is driven through ordinary
 * work. First the disk under the studio's own folder runs full, with the crafts as work; then each
 * entry of `works` saves or exports onto a disk that meets the `troubles` one by one. `hear`
 * collects what the studio says and marks it as read, so that a later step isn't judged by an
 * older sentence. Faults are counted and printed, and the run goes on to the next app.
 */
import { execFileSync, spawnSync } from "node:child_process";
import {
  closeSync,
  existsSync,
  mkdirSync,
  mkdtempSync,
  openSync,
  readdirSync,
  rmSync,
  statSync,
  writeSync,
} from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { newClip } from "../../src/kivo/model/records/clip.ts";
import { defaultSolid } from "../../src/kivo/model/records/contents.ts";
import { createProject } from "../../src/kivo/model/records/project.ts";
import { makeDesign } from "../hand/new-design.ts";
import { openFilm } from "../hand/open-film.ts";
import { makePhoto } from "../hand/photo.ts";
import { openStudio, type Studio, until } from "../hand/studio.ts";
import { crafts } from "./crafts.ts";
import { startAgain } from "./start-again.ts";

/** A small disk that lies in a folder, as a stick does. */
function makeDisk(folder: string, megabytes: number) {
  // The files live in this folder, and `folder` is only bound to it. Taking the disk out removes
  // the binding but not the files, so `plugIn` brings the same ones back.
  const store = mkdtempSync(join(tmpdir(), "vemble-disk-"));
  const mount = (...words: string[]) => execFileSync("mount", words);
  const plugIn = () => mount("--bind", store, folder);
  const filler = join(store, ".filler");
  mkdirSync(folder, { recursive: true });
  // Has to come before `plugIn`, which binds whatever lies at `store` at that moment.
  mount("-t", "tmpfs", "-o", `size=${megabytes}m`, "tmpfs", store);
  plugIn();
  return {
    fill() {
      // Opened for appending, so that a further call goes on from the end of the filler and takes
      // room that has come free since.
      const file = openSync(filler, "a");
      // Large pieces fill most of the disk quickly, and small ones then take what is left, so that
      // even a small file finds hardly any room.
      for (const size of [2 ** 20, 4096]) {
        try {
          // The loop has no end of its own: it is left by the error that `writeSync` throws once
          // the disk is full.
          for (;;) writeSync(file, Buffer.alloc(size, 1));
        } catch {
          // No room is left for a piece of this size.
        }
      }
      closeSync(file);
    },
    empty: () => rmSync(filler, { force: true }),
    // Only the binding becomes read-only; `store` itself can still be written.
    lock: () => mount("-o", "remount,bind,ro", folder),
    unlock: () => mount("-o", "remount,bind,rw", folder),
    // The lazy kind of unmounting detaches the folder at once, even while the studio has files
    // open there.
    takeOut: () => void execFileSync("umount", ["-l", folder]),
    plugIn,
    close() {
      // `spawnSync` doesn't throw if a command fails, so this also works when the disk is already
      // out. Both mounts must go before the folder is removed.
      for (const place of [folder, store]) spawnSync("umount", ["-l", place]);
      rmSync(store, { recursive: true, force: true });
    },
  };
}

type Disk = ReturnType<typeof makeDisk>;

/**
 * One way for a disk to fail: `begin` brings it about, `end` undoes it, and `says` must match what
 * the studio shows in between.
 */
interface Trouble {
  readonly says: RegExp;
  /** Somebody who chooses a file there would have to hear it too. */
  readonly isSeenByAll: boolean;
  begin(disk: Disk): void;
  end(disk: Disk): void;
}

/**
 * The keys are ends of sentences: they are printed after "saved where the disk" and "exported
 * where the disk".
 */
const troubles: Readonly<Record<string, Trouble>> = {
  "is full": {
    says: /disk is full/,
    isSeenByAll: true,
    begin: (disk) => disk.fill(),
    end: (disk) => disk.empty(),
  },
  "can only be read": {
    says: /disk that can only be read/,
    isSeenByAll: true,
    begin: (disk) => disk.lock(),
    end: (disk) => disk.unlock(),
  },
  "is taken out": {
    says: /The disk with .* isn't there/,
    // Its empty folder takes new files.
    isSeenByAll: false,
    begin: (disk) => disk.takeOut(),
    end: (disk) => disk.plugIn(),
  },
};

/** What somebody does in one app, with files on the disk */
interface Work {
  /** Begins something; with a file's name, saves it there. */
  begin(studio: Studio, folder: string): Promise<void>;
  /** The file that `save` writes once more; some apps keep their works themselves. */
  readonly file?: string;
  /**
   * Makes the work differ from its file, so that the next save has something to write.
   */
  change?(studio: Studio): Promise<void>;
  export(studio: Studio, folder: string): Promise<void>;
  /** Back to where the next change is made */
  goBack(studio: Studio): Promise<void>;
}

const works: Readonly<Record<string, Work>> = {
  design: {
    file: "Cover.vemble",
    async begin(studio, folder) {
      await makeDesign(studio);
      await studio.take("Shapes");
      await studio.drag([
        [600, 300],
        [700, 500],
      ]);
      await studio.key("Control+S");
      await studio.chooseFile(join(folder, "Cover.vemble"));
    },
    change: (studio) => studio.key("ArrowRight"),
    async export(studio, folder) {
      await studio.press(studio.find("Export").first());
      await studio.press("Export 1 file");
      await studio.chooseFile(join(folder, "cover.png"));
    },
    async goBack(studio) {
      const dialog = studio.page.getByRole("dialog");
      // More than one dialog may be open, so Escape is pressed until none is left. The pause lets
      // one go before the next count.
      while (await dialog.count()) {
        await studio.key("Escape");
        await studio.page.waitForTimeout(300);
      }
    },
  },
  film: {
    file: "film.vemblekivo",
    async begin(studio, folder) {
      const project = createProject("film", 320, 180, 30);
      const clips = [newClip("solid", project.tracks[2]!.id, 0, 300, { solid: defaultSolid() })];
      await openFilm(studio, { ...project, clips });
      await studio.key("Control+Shift+S");
      await studio.chooseFile(join(folder, "film.vemblekivo"));
    },
    async change(studio) {
      await studio.key("ArrowRight");
      await studio.key("m");
    },
    async export(studio, folder) {
      await studio.press("Export");
      await studio.press("High-quality master Project size · H.264 · 60 Mb/s");
      await studio.press("Render");
      await studio.chooseFile(join(folder, "film.mp4"));
    },
    async goBack(studio) {
      await studio.press(studio.page.getByRole("tab", { name: "Edit" }));
      await studio.page.locator(".kv-tracks").waitFor();
    },
  },
  scene: {
    async begin(studio) {
      await studio.press("Brontivo");
      await studio.press("New scene");
      await studio.press("Furniture");
      await studio.press("Barrel");
    },
    async export(studio, folder) {
      await studio.press("Export");
      const sheet = studio.page.getByRole("dialog", { name: "Export" });
      await sheet.getByRole("tab", { name: "Video" }).click();
      await sheet.getByRole("button", { name: "Export…" }).click();
      await studio.chooseFile(join(folder, "scene.mp4"));
    },
    // The export sheet is a dialog here too, so the same loop closes it. `works` is looked up at
    // the call, when it is complete.
    goBack: (studio) => works.design!.goBack(studio),
  },
  photos: {
    async begin(studio) {
      const photo = join(studio.home, "Pictures/photo.png");
      await studio.screenshot(photo);
      await studio.press("Darkroom");
      await studio.drop([photo], studio.page.locator(".darkroom"));
      await studio.page.locator(".cell").first().click();
      // Takes in the sentence about the import, which would otherwise be heard as the answer to
      // the first export.
      await hear(studio);
    },
    async export(studio, folder) {
      await studio.press("Export photo…");
      await studio.press(studio.page.getByRole("button", { name: "Export", exact: true }));
      await studio.chooseFile(folder);
    },
    async goBack(studio) {
      await studio.press("Done");
    },
  },
};

/**
 * Each place gets its own `:not([data-heard])`, and `join` puts commas between them, which makes
 * one selector that matches any of the three.
 */
const sentences = [".vm3-toast:not(.busy)", "[role=dialog] [role=alert]", ".export-sheet [role=status]"]
  .map((place) => `${place}:not([data-heard])`)
  .join();

const markHeard = ({ page }: Studio): Promise<void> =>
  page.locator(sentences).evaluateAll((all) => {
    for (const one of all) one.setAttribute("data-heard", "");
  });

/** All sentences that are new since the last call; waits for the first one. */
async function hear(studio: Studio, seconds?: number): Promise<string> {
  // An empty text counts as no answer yet, so the window is asked again until something is said or
  // the time is up.
  const heard = await until(async () => {
    const texts = await studio.page.locator(sentences).allInnerTexts();
    return texts.filter((text) => text && !text.startsWith("Each photo")).join(" ");
  }, seconds);
  await markHeard(studio);
  return heard;
}

/** Seconds after which a safety copy that found no room has been tried again */
const longestRetry = 35;

/**
 * The disk that holds the studio's own folder is full while somebody works, until there is room again: a sentence must
 * say so, and nothing that showed may be lost. Answers the number of faults.
 */
async function noRoomAtAll(only: string): Promise<number> {
  let faults = 0;
  for (const [name, craft] of Object.entries(crafts)) {
    // Matches against the whole label, so "without room" picks just these rounds: no name in
    // `works` contains it. An empty `only` picks everything.
    if (!`${name} without room`.includes(only)) continue;
    const place = mkdtempSync(join(tmpdir(), "vemble-small-"));
    const disk = makeDisk(place, 700);
    const { TMPDIR } = process.env;
    // Set only while the studio starts, which takes its temporary folder from here. It is put back
    // straight afterwards, so that later temporary folders of this process don't land on the small
    // disk.
    process.env.TMPDIR = place;
    const studio = await openStudio({
      width: 1280,
      height: 800,
      complaints: /./,
      prefs: { reduceMotion: true },
    });
    // Assigning undefined to a variable of the environment would store the text "undefined", so it
    // has to be deleted.
    if (TMPDIR === undefined) delete process.env.TMPDIR;
    else process.env.TMPDIR = TMPDIR;
    try {
      await craft.begin(studio);
      await craft.edit(studio);
      await studio.page.waitForTimeout(6000);
      // The browser's database has room for a few stars, but none for a photo.
      const photo = name === "photos" ? await makePhoto(studio) : null;
      await markHeard(studio);
      disk.fill();
      // The browser makes room by itself.
      const filling = setInterval(disk.fill, 100);
      await craft.edit(studio);
      if (photo) await studio.drop([photo], studio.page.locator(".darkroom"));
      // Silence becomes an empty text instead of an error: it is a fault below, but the kill and
      // the return are still tried.
      const heard = await hear(studio, 30).catch(() => "");
      // Must stop before the disk is emptied, or the next tick would fill it again.
      clearInterval(filling);
      await studio.screenshot(`pictures/disks/${name} without room.png`).catch(() => undefined);
      disk.empty();
      await studio.page.waitForTimeout(longestRetry * 1000);
      // Counted after the wait, right before the kill, so it is what somebody last saw.
      const before = await craft.count(studio);
      await studio.kill();
      await startAgain(studio);
      await craft.comeBack(studio);
      await studio.page.waitForTimeout(1000);
      const after = await craft.count(studio);
      // Both must hold: a sentence was heard, and nothing is missing. With 2 before and 1 after it
      // is a fault, whatever was said.
      const isRight = heard !== "" && after >= before;
      if (!isRight) faults++;
      console.log(
        `${isRight ? " " : "!"} ${name} without room: ${heard || "nothing said"} (${before}, ${after})`,
      );
    } catch (error) {
      faults++;
      console.log(`! ${name} without room: ${String(error).slice(0, 300)}`);
      await studio.screenshot(`pictures/disks/${name} without room, failed.png`).catch(() => undefined);
    } finally {
      // The studio runs from this disk, so it is closed before the disk is unmounted.
      await studio.close().catch(() => undefined);
      disk.close();
      rmSync(place, { recursive: true, force: true });
    }
  }
  return faults;
}

/**
 * Saves and exports in each app onto a disk that is full, locked or taken out: one sentence must say so, nothing may
 * stay half written, and when the disk is well again, everything goes on. Needs the right to mount disks.
 */
export default async function disks({ only = "" }): Promise<boolean> {
  let faults = await noRoomAtAll(only);
  for (const [name, work] of Object.entries(works)) {
    if (!name.includes(only)) continue;
    const studio = await openStudio({
      width: 1280,
      height: 800,
      complaints: /./,
      prefs: { reduceMotion: true },
    });
    const folder = join(studio.home, "Stick");
    const disk = makeDisk(folder, 30);
    const judge = async (what: string, expected: RegExp) => {
      const heard = await hear(studio);
      // A name such as "cover.png.part", or one with "tmp" in it, is what an unfinished write
      // leaves behind, in subfolders too.
      const halves = existsSync(folder)
        ? readdirSync(folder, { recursive: true }).filter((path) => /part$|tmp/.test(String(path)))
        : [];
      const isRight = expected.test(heard) && !halves.length;
      if (!isRight) faults++;
      console.log(`${isRight ? " " : "!"} ${name}, ${what}: ${heard} ${halves.join()}`);
    };
    try {
      await work.begin(studio, folder);
      if (work.file) await judge("begun", /Saved/);
      for (const [trouble, { says, isSeenByAll, begin, end }] of Object.entries(troubles)) {
        await work.change?.(studio);
        begin(disk);
        if (work.file) {
          await studio.key("Control+S");
          await judge(`saved where the disk ${trouble}`, says);
        }
        if (isSeenByAll) {
          await work.export(studio, folder);
          await judge(`exported where the disk ${trouble}`, says);
          await work.goBack(studio);
        }
        end(disk);
        // Works without a file have nothing to save again; their next export shows whether they go
        // on.
        if (!work.file) continue;
        // Taken once the disk is well again. The time must change with the next save, so the word
        // "Saved" alone isn't enough.
        const before = statSync(join(folder, work.file)).mtimeMs;
        await studio.key("Control+S");
        await judge("saved again", /Saved/);
        if (statSync(join(folder, work.file)).mtimeMs === before) throw new Error("Nothing was written.");
      }
    } catch (error) {
      faults++;
      console.log(`! ${name}: ${String(error).slice(0, 300)}`);
      await studio.screenshot(`pictures/disks/${name}.png`).catch(() => undefined);
    } finally {
      // The disk lies inside the studio's home, so it is unmounted first.
      disk.close();
      await studio.close().catch(() => undefined);
    }
  }
  return faults === 0;
}
