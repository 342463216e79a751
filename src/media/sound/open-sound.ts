import { openForeignSound } from "../foreign/sound.ts";
import { openMp4Sound } from "../mp4/mp4-sound.ts";
import { type PcmAudio, readSound, type SoundReader } from "./pcm.ts";
import { openPlainSound } from "./plain-sound.ts";

/** Null when the file has no sound, or none that can be decoded here. */
export async function openSound(url: string): Promise<SoundReader | null> {
  for (const open of [openMp4Sound, openPlainSound, openForeignSound]) {
    const reader = await open(url).catch(() => null);
    if (reader) return reader;
  }
  return null;
}

/** All of a file's sound at once: for short ones */
export async function decodeAudioTrack(url: string): Promise<PcmAudio | null> {
  const reader = await openSound(url);
  if (!reader) return null;
  try {
    return await readSound(reader, 0, await reader.duration());
  } finally {
    reader.close();
  }
}
