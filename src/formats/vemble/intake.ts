import { crc32 } from "../../base/crc32.ts";
import { dataURLMime, dataURLToBytes, isPictureDataURL } from "../../base/data-url.ts";
import { sniffPictureType } from "../../base/picture-type.ts";
import { isSafeSvg } from "../../base/svg-safety.ts";
import { isEndlessSvg } from "../../base/svg-weight.ts";
import type { PictureRef } from "../../design/records/index.ts";
import { identityOfDigest, pictureIdentity } from "../../store/picture-identity.ts";
import { isBrokenPng } from "../picture/damage.ts";
import { projectLimits } from "./checks.ts";
import { rememberChecksum } from "./checksums.ts";
import type { PicturePlace } from "./on-disk.ts";
import type { FoundEntry } from "./package.ts";
import { mapTexts, visitTexts } from "./plain-data.ts";
import { refuse } from "./project-error.ts";
import { assetReferencePrefix, isPictureMember } from "./project-file.ts";

interface Taken {
  readonly reference: PictureRef;
  /** Checksum of what is really there */
  readonly sum: number;
  /** Its sum may be right all the same: then it was damaged before it came into the file. */
  readonly isBroken: boolean;
}

/** Tells the type of any picture. */
const beginningBytes = 4096;

export type PictureIntake = ReturnType<typeof createIntake>;

/**
 * Judges the pictures of data from outside and gives each the reference by which records will name it. Slices of a
 * file on the disk are copied, here or later by whoever gets those in `lent`: the next save replaces that file, and they
 * could never be read again.
 */
export function createIntake(onDisk = false) {
  const pictures = new Map<PictureRef, Blob>();
  const places = new Map<PictureRef, PicturePlace>();
  /** Those that still lie on the disk alone */
  const lent = new Set<PictureRef>();
  const warnings: string[] = [];

  async function take(picture: Blob, bytes: Uint8Array<ArrayBuffer>, mime: string): Promise<PictureRef> {
    const type = sniffPictureType(bytes) ?? mime;
    if (type === "image/svg+xml") {
      const markup = new TextDecoder().decode(bytes);
      if (!isSafeSvg(markup)) refuse("This project contains an unsafe SVG asset.");
      if (isEndlessSvg(markup)) {
        warnings.push("A drawing that repeats its parts more often than can be shown was left out.");
        return "";
      }
    }
    const reference = await pictureIdentity(bytes);
    pictures.set(reference, onDisk ? new Blob([bytes], { type }) : picture.slice(0, picture.size, type));
    return reference;
  }

  async function takeRead({ data }: FoundEntry, mime: string): Promise<Taken> {
    const bytes = new Uint8Array(await data.arrayBuffer());
    const taking = take(data, bytes, mime);
    return { sum: crc32(bytes), isBroken: isBrokenPng(bytes), reference: await taking };
  }

  /** Null without sums of the host's, and for drawings, which have to be read to be judged. */
  async function takeSummed({ data, sums }: FoundEntry): Promise<Taken | null> {
    if (!sums) return null;
    const type = sniffPictureType(new Uint8Array(await data.slice(0, beginningBytes).arrayBuffer()));
    if (!type || type === "image/svg+xml") return null;
    const reference = identityOfDigest(sums.digest);
    pictures.set(reference, data.slice(0, data.size, type));
    if (onDisk) lent.add(reference);
    return { sum: sums.crc, reference, isBroken: false };
  }

  const warnOfDamage = (name: string): void => {
    const picture = name ? `The picture “${name}”` : "A picture";
    warnings.push(
      `${picture} is damaged. Its layer was kept so you can replace it without losing the layout.`,
    );
  };

  return {
    pictures,
    places,
    lent,
    warnings,

    /** A picture that fails its checksum is kept all the same: most of it may still show. */
    async takeEntry(entry: FoundEntry, mime: string, name: string): Promise<PictureRef> {
      if (entry.data.size > projectLimits.embeddedAssetBytes) refuse("An embedded asset is too large.");
      const type = mime.startsWith("image/") ? mime : "image/png";
      const { reference, sum, isBroken } = (await takeSummed(entry)) ?? (await takeRead(entry, type));
      if (reference) {
        rememberChecksum(reference, sum);
        places.set(reference, { start: entry.start, end: entry.start + entry.data.size, crc: sum });
      }
      if (isBroken || sum !== entry.crc) warnOfDamage(name);
      return reference;
    },

    async takeDataURL(url: string, name = ""): Promise<PictureRef> {
      const mime = dataURLMime(url);
      let bytes: Uint8Array<ArrayBuffer>;
      try {
        bytes = dataURLToBytes(url);
      } catch {
        return refuse(
          mime === "image/svg+xml"
            ? "This project contains an unreadable SVG asset."
            : "This project contains an invalid embedded asset.",
        );
      }
      if (bytes.length > projectLimits.embeddedAssetBytes) refuse("An embedded asset is too large.");
      if (isBrokenPng(bytes)) warnOfDamage(name);
      return take(new Blob([bytes]), bytes, mime);
    },
  };
}

/** A book's cover is a picture too, but files keep it in place instead of in their list of assets. */
const namesPicture = (key: string): boolean => isPictureMember(key) || key === "cover";

const builtInArt = /^\/(?:vemble-art|plimsa-stickers)\/(?:[a-z0-9-]+\/)*[a-z0-9-]+\.(?:webp|png|svg)$/;

/**
 * The same data with a reference wherever a picture stands. Only pictures that the data brings along and
 * built-in art may be named: an address of elsewhere would tell its owner who opened the design.
 */
export async function restorePictures(
  value: unknown,
  intake: PictureIntake,
  referenceOf: (assetID: string) => PictureRef = () => "",
): Promise<unknown> {
  const embedded = new Map<string, PictureRef>();
  visitTexts(value, (text, key) => {
    if (namesPicture(key) && isPictureDataURL(text)) embedded.set(text, "");
  });
  for (const url of embedded.keys()) embedded.set(url, await intake.takeDataURL(url));
  let refused = 0;
  const restored = mapTexts(value, (text, key) => {
    if (!namesPicture(key) || text === "" || builtInArt.test(text)) return text;
    if (text.startsWith(assetReferencePrefix)) return referenceOf(text.slice(assetReferencePrefix.length));
    const reference = embedded.get(text);
    if (reference === undefined) refused += 1;
    return reference ?? "";
  });
  if (refused) intake.warnings.push("Pictures that this file would load from elsewhere were left out.");
  return restored;
}
