import { clamp, radians } from "../../base/maths.ts";
import type { Point } from "../../design/records/index.ts";
import { cropPlacement, identityCrop, type PhotoCrop, type PhotoSize } from "../../photo/edits/crop.ts";
import type { DeskState } from "./desk.ts";

/** Where the developed photo lies: the corner of its page on the stage, and stage pixels for one of its own */
export interface StagePlace {
  readonly x: number;
  readonly y: number;
  readonly scale: number;
  /** The page, which is as large as the crop, in photo pixels */
  readonly w: number;
  readonly h: number;
}

/** Free on either side of the photo */
const air = 24;
const mostEnlarged = 4;

export function stagePlace(
  crop: PhotoCrop | undefined,
  photo: PhotoSize,
  stage: PhotoSize,
  { zoom, middle }: Pick<DeskState, "zoom" | "middle">,
  pixelRatio: number,
): StagePlace {
  const { w, h } = cropPlacement(crop ?? identityCrop, photo).board;
  const fitting = Math.min((stage.width - 2 * air) / w, (stage.height - 2 * air) / h, mostEnlarged);
  const scale = zoom === "fit" ? Math.max(fitting, 1e-6) : 1 / pixelRatio;
  const corner = (room: number, size: number, at: number) =>
    size <= room ? (room - size) / 2 : clamp(room / 2 - at * size, room - size, 0);
  const onPixel = (value: number) => Math.round(value * pixelRatio) / pixelRatio;
  return {
    x: onPixel(corner(stage.width, w * scale, zoom === "fit" ? 0.5 : middle.x)),
    y: onPixel(corner(stage.height, h * scale, zoom === "fit" ? 0.5 : middle.y)),
    scale,
    w,
    h,
  };
}

export interface PhotoMapping {
  /** Of a point in fractions of the whole, unturned photo */
  toStage(point: Point): Point;
  toPhoto(point: Point): Point;
}

export function photoMapping(crop: PhotoCrop | undefined, photo: PhotoSize, place: StagePlace): PhotoMapping {
  const { board, x, y, w, h, rotation } = cropPlacement(crop ?? identityCrop, photo);
  const middle = { x: ((x + w / 2) / 100) * board.w, y: ((y + h / 2) / 100) * board.h };
  const [cos, sin] = [Math.cos(radians(rotation)), Math.sin(radians(rotation))];
  return {
    toStage: (point) => {
      const [u, v] = [(point.x - 0.5) * photo.width, (point.y - 0.5) * photo.height];
      return {
        x: place.x + (middle.x + u * cos - v * sin) * place.scale,
        y: place.y + (middle.y + u * sin + v * cos) * place.scale,
      };
    },
    toPhoto: (point) => {
      const u = (point.x - place.x) / place.scale - middle.x;
      const v = (point.y - place.y) / place.scale - middle.y;
      return {
        x: 0.5 + (u * cos + v * sin) / photo.width,
        y: 0.5 + (v * cos - u * sin) / photo.height,
      };
    },
  };
}
