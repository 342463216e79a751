import { afterEach, beforeEach, expect, test } from "vitest";
import { startService } from "../../demo/service.mjs";
import { artPicture } from "../../demo/shared-things.mjs";
import { designFromArtboards } from "../../src/design/document.ts";
import { createLayer } from "../../src/design/layer-factory.ts";
import type { AssetMetadata, Design } from "../../src/design/records/index.ts";
import { makeDesign } from "../hand/new-design.ts";
import { openDesign } from "../hand/open-design.ts";
import { signIn } from "../hand/sign-in.ts";
import { openStudio, type Studio } from "../hand/studio.ts";

let service: Awaited<ReturnType<typeof startService>>;
let studio: Studio;

beforeEach(async () => {
  service = await startService();
  studio = await openStudio({
    environment: { VEMBLE_PLIMSA_ORIGIN: service.origin },
    // The browser tells of each call that was refused.
    complaints: /Failed to load resource/,
  });
});
afterEach(async () => {
  await studio.close();
  service.close();
});

const picture = new Blob([artPicture("flowers-blush-peony")], { type: "image/webp" });
const reference = `picture:${"0".repeat(32)}`;
const asset = (metadata: AssetMetadata) => ({ src: reference, metadata });
const photo = asset({ provider: "pexels", name: "Peony", photographer: "Marit Solberg" });
const page = { background: "#f6e7cf", width: 600 };
const box = { x: 10, y: 10, w: 80, h: 50 };

test("an account stays over restarts, and signing out leaves the studio's own store alone", async () => {
  await signIn(studio);
  // What was signed in a moment ago is on the disk half a minute later, or when the window closes.
  await studio.evaluate(() => globalThis.vembleDesktop!.approveClose());
  await studio.ended();
  await studio.start();
  // Set before the restart, it would be lost now and then: the browser writes it down late.
  await studio.evaluate(() => localStorage.setItem("kept", "yes"));
  await studio.press("@ottoline");
  await studio.press("Sign out");
  await studio.find("Sign in").waitFor();
  expect(await studio.evaluate(() => localStorage.getItem("kept"))).toBe("yes");
  expect(Object.keys(service.state.sessions)).toEqual([]);
});

test("a post that broke off goes on where it stopped: one post, its pictures in order, with credits", async () => {
  await signIn(studio);
  const design = designFromArtboards([
    { ...page, name: "One", height: 600, layers: [createLayer("image", { ...box, assetID: "photo" })] },
    { ...page, name: "Two", height: 700 },
    { ...page, name: "Three", height: 740 },
  ]);
  await openDesign(studio, { ...design, assets: { photo } }, "Launch", async () => picture);
  await studio.key("Control+Alt+P");
  const dialog = studio.page.getByRole("dialog", { name: "Post to Plimsa" });
  await dialog.getByRole("button", { name: "Three" }).click();
  await dialog.getByRole("button", { name: "Two" }).click();
  await dialog.getByRole("textbox", { name: "Caption" }).fill("Out today");
  service.switches.absentFrom = "/media/1";
  const post = dialog.getByRole("button", { name: "Post to Plimsa" });
  await post.click();
  await dialog.getByText("Vemble couldn't reach Plimsa.").waitFor();
  Object.assign(service.switches, { absentFrom: "", absent: false });
  await post.click();
  await studio.page.getByText("Your post is on the pellow.").waitFor();
  const [{ status, caption, media }, ...others] = service.state.posts;
  expect([others.length, status]).toEqual([0, "published"]);
  expect(caption).toBe("Out today\n\nPhoto by Marit Solberg on Pexels\n\nMade in Vemble ✦");
  expect(media.map(({ size }: { size: number[] }) => size[1])).toEqual([600, 740, 700]);
});

test("a shared template leaves out photos that aren't the sharer's, and a moderator can hold it", async () => {
  await signIn(studio);
  const shown = createLayer("image", { ...box, name: "Peony", assetID: "photo" });
  const words = createLayer("text", { ...box, y: 70, text: "Chapter one" });
  const inner = designFromArtboards([
    { ...page, name: "Cover", height: 800 },
    { ...page, name: "Inside", height: 300, layers: [{ ...shown, id: "inside" }] },
  ]);
  const smart = createLayer("image", { ...box, y: 60, h: 30, smart: { boardID: inner.artboards[1].id } });
  const [cover, inside] = inner.artboards;
  const design = { ...inner, artboards: [{ ...cover, layers: [shown, words, smart] }, inside] };
  await openDesign(studio, { ...design, assets: { photo } }, "Peonies", async () => picture);
  await studio.press("Share to the Commons");
  const dialog = studio.page.getByRole("dialog", { name: "Share to the Commons" });
  await dialog.getByText("This includes photos you don't have the right to re-share").waitFor();
  await dialog.getByRole("radio", { name: "Whole design as a template" }).click();
  await dialog.getByText("2 photos can't be re-shared").waitFor();
  await dialog.getByRole("checkbox").click();
  await dialog.getByRole("button", { name: "Share", exact: true }).click();
  await dialog.waitFor({ state: "detached" });
  const text = service.things[0].file.bytes.toString();
  expect(text).not.toContain("data:image");
  const names = JSON.parse(text).artboards.flatMap((board: Design["artboards"][0]) =>
    board.layers.map(({ name }) => name),
  );
  expect(names.filter((name?: string) => name === "Peony (add your own)")).toHaveLength(2);

  await studio.press("@ottoline");
  await studio.press("Sign out");
  await signIn(studio, "Brennig");
  await studio.press("Commons panel");
  const commons = studio.page.getByRole("region", { name: "Commons" });
  await commons.getByRole("button", { name: "Templates" }).click();
  const card = commons.getByRole("button", { name: /Peonies/ });
  await card.click();
  await studio.press("Open as a new design");
  await studio.page.getByRole("tab", { name: "Peonies (from @ottoline)", selected: true }).waitFor();
  await studio.page.getByRole("treeitem", { name: "Peony (add your own)" }).first().waitFor();
  await studio.press("Commons panel");
  await commons.getByRole("button", { name: "Templates" }).click();
  await card.click();
  await studio.press("Hold for review");
  await card.waitFor({ state: "detached" });
  expect(service.things[0].status).toBe("held");
});

test("a service that never answers holds up neither saving nor anything else of the studio's", async () => {
  await signIn(studio);
  await makeDesign(studio);
  await studio.press("Commons panel");
  await studio.page.getByRole("button", { name: /Falling comet/ }).waitFor();
  service.switches.slow = "never";
  await studio.evaluate(() => {
    for (let call = 0; call < 8; call++)
      void fetch(`http://plimsa.vemble.localhost/api/plimsa/me?${call}`, { credentials: "include" });
  });
  const sent = await studio.evaluate(async () => {
    const started = performance.now();
    await globalThis.vembleDesktop!.autosave.write("hold", new Blob([new Uint8Array(3_000_000)]));
    return performance.now() - started;
  });
  // With the service under the page's own name it was never written at all.
  expect(sent).toBeLessThan(4000);
});
