/*
 * Runs the local store against the page's real database and pictures, with only the clock faked.
 * The tests share that database, so they keep apart by project id or by using a kind of record
 * that no other test here saves. They save through the public functions and then check what the
 * lists return.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { designFromArtboards } from "../design/document.ts";
import { createLayer } from "../design/layer-factory.ts";
import {
  carryVembleVersions,
  deleteVembleTemplate,
  forgetVembleVersions,
  getVembleRecovery,
  listLocalVembleProjects,
  listVembleTemplates,
  listVembleVersions,
  saveLocalVembleProject,
  saveVembleRecovery,
  saveVembleTemplate,
  saveVembleVersion,
  sweepLocalPictures,
} from "./local-store.ts";
import { createPictureStore, pictures } from "./pictures.ts";

/**
 * Gives the reference of a small picture that so far is only in the page's picture store.
 */
const painted = () => {
  const canvas = new OffscreenCanvas(4, 4);
  canvas.getContext("2d")!.fillRect(0, 0, 2, 2);
  return pictures.addCanvas(canvas);
};
const designWith = (src?: string) =>
  designFromArtboards([
    {
      name: "A",
      width: 10,
      height: 10,
      background: "#fff",
      layers: src ? [createLayer("image", { src })] : [],
    },
  ]);

beforeEach(() => {
  // Only `Date` is faked: real timers must go on for whatever waits on them. Time stands still
  // until `tick` moves it, so records saved without a tick between them have equal times.
  vi.useFakeTimers({ toFake: ["Date"], now: 1e12 });
  // Vitest runs a function returned from `beforeEach` as the clean-up after each test.
  return () => vi.useRealTimers();
});
const tick = () => vi.setSystemTime(Date.now() + 1000);

test("a project keeps its id and the time it was made", async () => {
  const first = await saveLocalVembleProject({
    id: "abc",
    title: "  ",
    templateID: "t",
    canvas: designWith(),
  });
  expect(first).toMatchObject({ title: "Untitled design", thumbnailDataURL: null });
  // "abc" lacks the prefix of local projects, so a new id is made. The second save passes that id
  // on and must replace the record.
  expect(first.id).toMatch(/^local_vmd_/);
  tick();
  const again = await saveLocalVembleProject({ ...first, title: "Sea" });
  expect(await listLocalVembleProjects()).toEqual([again]);
  expect([again.createdAt, again.updatedAt]).toEqual([first.createdAt, new Date().toISOString()]);
});

test("old automatic versions go, those saved by hand stay", async () => {
  const version = { projectID: "p", name: "", title: "T", document: designWith(), thumbnailDataURL: null };
  // With a limit of 3, the fourth save leaves room for one automatic version beside two saved by
  // hand, so the first goes. The fifth save pushes out the third in the same way.
  for (const auto of [true, false, true, false, true]) {
    await saveVembleVersion({ ...version, auto }, 3);
    tick();
  }
  // Another design's version must neither count towards the limit of "p" nor appear in its list.
  await saveVembleVersion({ ...version, projectID: "other", auto: true });
  expect((await listVembleVersions("p")).map(({ auto }) => auto)).toEqual([true, false, false]);
});

test("a design that is saved as another file has its versions with both", async () => {
  const version = { name: "", title: "T", document: designWith(), thumbnailDataURL: null, auto: false };
  await saveVembleVersion({ ...version, projectID: "new tab" });
  await carryVembleVersions("new tab", "first file", false);
  // The first carrying moved the version, so "new tab" has none; this one copies it, so both files
  // have one.
  await carryVembleVersions("first file", "second file", true);
  const counts = ["new tab", "first file", "second file"].map(
    async (id) => (await listVembleVersions(id)).length,
  );
  expect(await Promise.all(counts)).toEqual([0, 1, 1]);
});

test("versions of designs that are gone go too, unless they are still young", async () => {
  const version = { name: "", title: "T", document: designWith(), thumbnailDataURL: null, auto: true };
  for (const projectID of ["gone", "there"]) await saveVembleVersion({ ...version, projectID });
  // Equal to the time of the versions just saved, which doesn't protect them: only "gone lately",
  // a second younger, is spared.
  const time = new Date();
  tick();
  await saveVembleVersion({ ...version, projectID: "gone lately" });
  await forgetVembleVersions((projectID) => projectID.startsWith("gone"), time);
  const counts = ["gone", "there", "gone lately"].map(async (id) => (await listVembleVersions(id)).length);
  expect(await Promise.all(counts)).toEqual([0, 1, 1]);
});

test("the recovery record is one", async () => {
  expect(await getVembleRecovery()).toBeNull();
  await saveVembleRecovery({ title: "a" });
  await saveVembleRecovery({ title: "b" });
  expect(await getVembleRecovery()).toMatchObject({ id: "active", title: "b" });
});

test("a template opens with its pictures after a restart, and they go with it", async () => {
  const src = painted();
  const fields = { name: "N", note: "", series: false, thumbnailDataURL: null };
  const { id } = await saveVembleTemplate({ ...fields, document: designWith(src) });
  // The picture must survive this sweep because the template names it.
  await sweepLocalPictures();
  // A new store has nothing in memory, so the picture has to come from the archive.
  const afterRestart = createPictureStore();
  const [template] = await listVembleTemplates();
  expect((await afterRestart.blob(template.document.artboards[0].layers[0].src!)).size).toBeGreaterThan(0);
  await deleteVembleTemplate(id);
  // Called directly, as the sweep that the deletion itself sets off waits 20 seconds.
  await sweepLocalPictures();
  await expect(createPictureStore().blob(src)).rejects.toThrow("missing");
});
