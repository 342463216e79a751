import { announceFonts } from "./font-changes.ts";
import { fontSet } from "./font-set.ts";

/** A face of the studio's own as it was declared, with the address of its file */
export interface DeclaredFace {
  readonly family: string;
  readonly url: string;
  readonly weight: string;
  readonly style: string;
  readonly unicodeRange: string;
}

/** Milliseconds until files are tried again: each time longer */
const firstPause = 500;
const longestPause = 60_000;

const lost = new Set<DeclaredFace>();
const found = new Set<string>();
let noticed = Promise.resolve();
let trying: Promise<void> | null = null;
let timer: ReturnType<typeof setTimeout> | undefined;
let pause = firstPause;

/**
 * A browser never reads a font file again that it couldn't read once. Here it is read until it can be, and what is set
 * in it is then laid out anew. `facesOf`: all faces that were declared of a family
 */
export function watchFaces(facesOf: (family: string) => Promise<readonly DeclaredFace[]>): void {
  const notice = async (failed: FontFace): Promise<void> => {
    const declared = await facesOf(failed.family.replace(/^"|"$/g, ""));
    const face = declared.find((each) => isSame(failed, new FontFace(each.family, "local(x)", each)));
    if (face) lost.add(face);
  };
  fontSet()?.addEventListener("loadingerror", ({ fontfaces }) => {
    noticed = Promise.allSettled([noticed, ...fontfaces.map(notice)]).then(tryLater);
  });
}

const isSame = (one: FontFace, other: FontFace): boolean =>
  (["weight", "style", "unicodeRange"] as const).every((field) => one[field] === other[field]);

function tryLater(): void {
  clearTimeout(timer);
  if (!lost.size) return;
  timer = setTimeout(async () => {
    pause = Math.min(longestPause, 3 * pause);
    await readLostFaces();
    tryLater();
  }, pause);
}

/** Tries all files once more that couldn't be read; settles when that is done. */
export function readLostFaces(): Promise<void> {
  trying ??= noticed
    .then(() => Promise.allSettled([...lost].map(read)))
    .then(() => {
      trying = null;
      if (!lost.size) pause = firstPause;
    });
  return trying;
}

async function read(face: DeclaredFace): Promise<void> {
  const answer = await fetch(face.url, { cache: "reload" });
  if (!answer.ok) return;
  fontSet()!.add(await new FontFace(face.family, await answer.arrayBuffer(), face).load());
  lost.delete(face);
  found.add(face.family);
  announceFonts(new Set([face.family]));
}

/** Every face of the family is there that was once lost, though the browser still counts the failure. */
export const isFoundAgain = (family: string): boolean =>
  found.has(family) && ![...lost].some((face) => face.family === family);
