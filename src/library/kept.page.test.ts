import { expect, test } from "vitest";
import { favouriteAssetsKey, recentAssetsKey } from "../render/library-art/catalog/kept-lists.ts";

test("art that has left the library is neither among the favourites nor among the recent pieces", async () => {
  const moth = { id: "fantasy-luna-moth", provider: "vemble" };
  const photo = { id: "7", provider: "pexels" };
  localStorage.setItem(favouriteAssetsKey, JSON.stringify(["vemble:gone", `vemble:${moth.id}`]));
  localStorage.setItem(recentAssetsKey, JSON.stringify([{ ...moth, id: "gone" }, null, photo, moth]));
  const { kept } = await import("./kept.ts");
  expect(kept.get()).toEqual({ recent: [photo, moth], favourites: [`vemble:${moth.id}`] });
});

test("an upload that was deleted is no longer among the recent pieces", async () => {
  const { kept } = await import("./kept.ts");
  const { deleteUpload, rememberUpload } = await import("./uploads/uploads.ts");
  const upload = {
    id: "u",
    name: "moth.png",
    src: "picture:moth",
    mime: "image/png",
    size: 1,
    createdAt: "",
  };
  const before = kept.get().recent;
  rememberUpload(upload);
  await deleteUpload(upload);
  expect(kept.get().recent).toEqual(before);
});
