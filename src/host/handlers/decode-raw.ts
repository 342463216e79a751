import { mkdtemp, readFile, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { extname, join } from "node:path";
import { errorText } from "../../base/error-text.ts";
import type { FileContent } from "../../bridge/records.ts";
import { atomicWrite } from "../files/atomic-write.ts";
import type { Finished, Machine } from "../machine.ts";

/** Milliseconds */
const patience = 180_000;

/** The system's codecs develop the photo; where it lies comes by the environment, so no name can become a command. */
const windowsScript = `
$ErrorActionPreference = 'Stop'
Add-Type -AssemblyName PresentationCore, WindowsBase
$source = [IO.File]::OpenRead($env:VEMBLE_RAW_IN)
$decoder = [Windows.Media.Imaging.BitmapDecoder]::Create($source, 'None', 'OnLoad')
$bgr = New-Object Windows.Media.Imaging.FormatConvertedBitmap $decoder.Frames[0], ([Windows.Media.PixelFormats]::Bgr24), $null, 0
$encoder = New-Object Windows.Media.Imaging.JpegBitmapEncoder
$encoder.QualityLevel = 95
$encoder.Frames.Add([Windows.Media.Imaging.BitmapFrame]::Create($bgr))
$target = [IO.File]::Create($env:VEMBLE_RAW_OUT)
$encoder.Save($target)
$target.Close()
$source.Close()
"$($bgr.PixelWidth)x$($bgr.PixelHeight)"
`;

type Develop = (machine: Machine, source: string, target: string) => Promise<Finished>;

const engines: Partial<Record<NodeJS.Platform, { readonly name: string; readonly develop: Develop }>> = {
  darwin: {
    name: "macOS couldn't develop",
    develop: ({ run }, source, target) =>
      run("/usr/bin/sips", ["-s", "format", "jpeg", "-s", "formatOptions", "95", source, "--out", target], {
        patience,
      }),
  },
  win32: {
    name: "Windows (is the Raw Image Extension installed?) couldn't develop",
    develop: ({ run }, source, target) =>
      run(
        "powershell.exe",
        [
          ...["-NoProfile", "-NonInteractive", "-ExecutionPolicy", "Bypass", "-WindowStyle", "Hidden"],
          ...["-EncodedCommand", Buffer.from(windowsScript, "utf16le").toString("base64")],
        ],
        { patience, environment: { VEMBLE_RAW_IN: source, VEMBLE_RAW_OUT: target } },
      ),
  },
};

/** Has camera RAW developed by the system's own engine; null on a system without one. */
export function rawDecoder(machine: Machine) {
  const engine = engines[machine.platform];
  if (!engine) return null;
  return async (file: FileContent, name: string): Promise<Uint8Array<ArrayBuffer> | null> => {
    const folder = await mkdtemp(join(tmpdir(), "vemble-raw-"));
    try {
      const ending =
        extname(String(name))
          .toLowerCase()
          .replace(/[^a-z0-9]/g, "") || "raw";
      const source = join(folder, `photo.${ending}`);
      const target = join(folder, "developed.jpg");
      await atomicWrite(source, file);
      const { code, errors } = await engine.develop(machine, source, target);
      if (code !== 0) throw new Error(errors.slice(0, 300) || "it didn't end in time");
      return new Uint8Array(await readFile(target));
    } catch (error) {
      console.error(`[raw] ${engine.name} ${name}: ${errorText(error, "no reason given")}`);
      return null;
    } finally {
      await rm(folder, { recursive: true, force: true }).catch(() => undefined);
    }
  };
}
