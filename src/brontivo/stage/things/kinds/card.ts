import {
  BufferAttribute,
  Group,
  ImageBitmapLoader,
  Mesh,
  PlaneGeometry,
  SRGBColorSpace,
  Texture,
} from "three";
import { within } from "../../../../base/patience.ts";
import { layers } from "../../layers.ts";
import { type Kind, pictureOf } from "../thing.ts";

/** Milliseconds that captures, and people on new land, wait for a picture: its disk may be out of reach. */
const patience = 5000;

/** A picture that stands on its lower edge; white until it has arrived, and when it can't be had */
export const cardKind: Kind<"card"> = {
  key: (card, _object, scene) => JSON.stringify([card, pictureOf(scene, card.imageID)?.fileName]),
  build(card, _object, scene, { materials, assetURL, changed, late }) {
    const asset = pictureOf(scene, card.imageID);
    const aspect = asset?.pixelWidth && asset.pixelHeight ? asset.pixelHeight / asset.pixelWidth : 1;
    const height = card.width * aspect;
    const shape = new PlaneGeometry(card.width, height).translate(0, height / 2, 0);
    const points = shape.getAttribute("position").count;
    const bright = new Uint8Array(points * 4).fill(255);
    const paper = Uint8Array.from({ length: points * 4 }, (_, index) => (index % 4 ? 0 : 204));
    shape.setAttribute("tint", new BufferAttribute(bright, 4, true));
    shape.setAttribute("finish", new BufferAttribute(paper, 4, true));
    const white: ImageData | ImageBitmap = new ImageData(new Uint8ClampedArray(4).fill(255), 1, 1);
    const texture = new Texture<ImageData | ImageBitmap>(white);
    texture.colorSpace = SRGBColorSpace;
    texture.anisotropy = 4;
    texture.needsUpdate = true;
    const material = materials.makePicture(texture, card.glow);
    const mesh = new Mesh(shape, material);
    mesh.layers.enable(layers.casts);
    const root = new Group().add(mesh);
    let gone = false;
    const url = asset && assetURL(asset.fileName);
    if (url) {
      const show = (picture: ImageBitmap): void => {
        if (gone) {
          picture.close();
          return;
        }
        // The white pixel had another size on the graphics card.
        texture.dispose();
        texture.image = picture;
        texture.flipY = false;
        texture.needsUpdate = true;
        changed();
      };
      const loader = new ImageBitmapLoader().setOptions({ imageOrientation: "flipY" });
      late(within(patience, loader.loadAsync(url).then(show), undefined));
    }
    return {
      root,
      facesCamera: card.facesCamera,
      dispose() {
        gone = true;
        shape.dispose();
        material.dispose();
        texture.dispose();
      },
    };
  },
};
