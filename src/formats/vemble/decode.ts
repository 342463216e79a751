import { isPictureDataURL } from "../../base/data-url.ts";
import { soundDesign } from "../../design/fields/design-fields.ts";
import type { Layer, PictureRef } from "../../design/records/index.ts";
import { isTangled } from "../../design/tangled-path.ts";
import { checkDocumentLimits, checkProjectData, projectLimits } from "./checks.ts";
import { createIntake, restorePictures } from "./intake.ts";
import type { PicturePlaces } from "./on-disk.ts";
import { blobCrc32, isZipFile, type PackageEntries, readStoredZip } from "./package.ts";
import { isPlainRecord } from "./plain-data.ts";
import { refuse } from "./project-error.ts";
import {
  currentFormat,
  defaultPreset,
  defaultTemplate,
  longestName,
  projectSignature,
} from "./project-file.ts";

export interface DecodedProject {
  /** Empty when the file has none */
  readonly title: string;
  readonly templateID: string;
  readonly preset: string;
  readonly createdAt?: string;
  readonly updatedAt?: string;
  /** Its pictures are references to those below. */
  readonly document: unknown;
  readonly pictures: ReadonlyMap<PictureRef, Blob>;
  /** Of those that the file holds as they are */
  readonly places: PicturePlaces;
  /** Those that can be read only until somebody writes the file */
  readonly lent: ReadonlySet<PictureRef>;
  readonly warnings: readonly string[];
  /** The version of an older file */
  readonly migratedFrom?: number;
}

const damagedFile = "This file is damaged. Look through the design before you save over it.";

/** Judges and reads a project file of either form. Nothing of it is trusted. */
export async function decodeProjectFile(
  file: Blob,
  known: PackageEntries | null = null,
): Promise<DecodedProject> {
  if (!known && !(await isZipFile(file))) return validateProjectFile(await readJson(file));
  const entries = known ?? (await readStoredZip(file));
  const project = entries.get("project.json");
  if (!project) return refuse("That .vemble package has no project inside.");
  const onDisk = file instanceof File;
  const decoded = await validateProjectFile(await readJson(project.data), entries, onDisk);
  if ((await blobCrc32(project.data)) === project.crc) return decoded;
  return { ...decoded, warnings: [damagedFile, ...decoded.warnings] };
}

async function readJson(file: Blob): Promise<unknown> {
  try {
    return JSON.parse(await file.text());
  } catch {
    return refuse("That .vemble file is not valid project data.");
  }
}

/** The order of the checks decides which sentence the user reads. */
export async function validateProjectFile(
  value: unknown,
  entries: PackageEntries = new Map(),
  onDisk = false,
): Promise<DecodedProject> {
  checkProjectData(value);
  if (!isPlainRecord(value)) return refuse("That is not a valid .vemble project.");
  if (value.format === "vemble" && Number(value.version) <= 2 && isPlainRecord(value.document))
    return upgradeOldFile(value);
  if (value.signature !== projectSignature) refuse("That is not a valid .vemble project.");
  if (Number(value.formatVersion) > currentFormat)
    refuse("This project was created by a newer version of Vemble. Update Vemble before opening it.");
  if (Number(value.formatVersion) < currentFormat)
    refuse("This Vemble project version is no longer supported.");
  const { project, document, assets } = value;
  if (!isPlainRecord(project) || !isPlainRecord(document) || !Array.isArray(assets))
    return refuse("This .vemble project is incomplete.");
  refuseWithoutPages(document);
  if (assets.length > projectLimits.embeddedAssets) refuse("This project contains too many embedded assets.");

  const intake = createIntake(onDisk);
  const references = new Map<string, PictureRef>();
  for (const asset of assets) {
    const entry = isPlainRecord(asset) ? entries.get(textOf(asset.file)) : undefined;
    const isLeftOut = isPlainRecord(asset) && entries.size > 0 && !entry && !asset.data;
    if (isLeftOut) continue;
    if (!isPlainRecord(asset) || typeof asset.id !== "string" || !(entry || isPictureDataURL(asset.data)))
      return refuse("This project contains an invalid embedded asset.");
    const name = textOf(asset.name) || asset.id;
    const reference = entry
      ? await intake.takeEntry(entry, textOf(asset.mime), name)
      : await intake.takeDataURL(asset.data as string, name);
    references.set(asset.id, reference);
  }

  const missing = new Set<string>();
  const restored = await restorePictures(document, intake, (id) => {
    if (!references.has(id)) missing.add(id);
    return references.get(id) ?? "";
  });
  checkDocumentLimits(restored);
  const sound = soundDesign(restored as Record<string, unknown>);
  return {
    ...describeProject(project),
    ...(typeof value.createdAt === "string" && { createdAt: value.createdAt }),
    ...(typeof value.updatedAt === "string" && { updatedAt: value.updatedAt }),
    document: sound,
    pictures: intake.pictures,
    places: intake.places,
    lent: intake.lent,
    warnings: [
      // What lies beside the pages repeats the active one: the others are gone.
      ...(document.engine === 3 && !hasPages(document) ? [damagedFile] : []),
      ...[...missing].map(
        (id) =>
          `Embedded asset ${id} is missing. Its layer was kept so you can replace it without losing the layout.`,
      ),
      ...intake.warnings,
      ...(hasTangle(sound) ? ["A line that crosses itself thousands of times is shown in part."] : []),
    ],
  };
}

const hasPages = ({ artboards }: Readonly<Record<string, unknown>>): boolean =>
  Array.isArray(artboards) && artboards.length > 0;

/** It would open as an empty design, as if that were all there was. */
function refuseWithoutPages(document: Readonly<Record<string, unknown>>): void {
  // The oldest designs are a single page.
  if (!hasPages(document) && !Array.isArray(document.layers)) refuse("This .vemble project is incomplete.");
}

function hasTangle(document: unknown): boolean {
  const { artboards } = document as { artboards?: readonly { layers?: readonly Layer[] }[] };
  return (artboards ?? []).some(({ layers = [] }) =>
    layers.some(({ path }) => Array.isArray(path?.contours) && isTangled(path)),
  );
}

async function upgradeOldFile(value: Record<string, unknown>): Promise<DecodedProject> {
  refuseWithoutPages(value.document as Record<string, unknown>);
  const intake = createIntake();
  const document = await restorePictures(value.document, intake, () => "");
  checkDocumentLimits(document);
  return {
    ...describeProject(value),
    document: soundDesign(document as Record<string, unknown>),
    pictures: intake.pictures,
    places: intake.places,
    lent: intake.lent,
    warnings: ["This older Vemble project was upgraded to the current portable format.", ...intake.warnings],
    migratedFrom: Number(value.version),
  };
}

const describeProject = (header: Record<string, unknown>) => ({
  title: textOf(header.title).trim().slice(0, longestName),
  templateID: textOf(header.templateID) || defaultTemplate,
  preset: textOf(header.preset) || defaultPreset,
});

const textOf = (value: unknown): string => (typeof value === "string" ? value : "");
