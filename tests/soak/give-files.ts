import type { Studio } from "../hand/studio.ts";

export interface GivenFile {
  readonly name: string;
  readonly bytes: Uint8Array;
}

export interface Outcome {
  readonly taken: boolean;
  /** What went wrong; a file may be refused, but by a sentence */
  readonly fault: string | null;
}

export interface Door {
  /** Where files are dropped, or the field that they are chosen in */
  readonly place: string;
  /** What there is one more of when a file has been taken */
  readonly taken: string;
  /** A button that puts away what came of it */
  readonly away?: string;
}

/**
 * Gives the files to the page one after another, as the browser does when somebody drops or chooses them, and looks at
 * what comes of each. Ends with the first fault, so that the window can be looked at. All of it runs in the page: on a
 * busy machine every question of the driver's would cost more than a file.
 */
export const giveFiles = (studio: Studio, door: Door, files: readonly GivenFile[]): Promise<Outcome[]> =>
  studio.evaluate(
    async ({ door, files }) => {
      const { place, taken, away } = door;
      const count = (selector: string) => document.querySelectorAll(selector).length;
      const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time));
      const until = async (is: () => boolean, longest: number) => {
        for (const end = performance.now() + longest; !is(); await wait(15))
          if (performance.now() > end) return false;
        return true;
      };
      /** Until what has come is drawn */
      const drawn = () =>
        new Promise((resolve) =>
          requestAnimationFrame(() => requestAnimationFrame(() => setTimeout(resolve, 50))),
        );
      /** What stood there before; a new sentence may stand in an old place. */
      const old = new WeakMap<Element, string | null>();
      const said = () =>
        [...document.querySelectorAll(".vm3-toast:not(.busy), .vm3-error")].filter(
          (toast) => old.get(toast) !== toast.textContent,
        );
      /** One colour over all of the page, but for its edge */
      const isBlank = () => {
        // A thin frame is something, too.
        const side = 128;
        const small = new OffscreenCanvas(side, side).getContext("2d", { willReadFrequently: true })!;
        const areas = new Map<string, number>();
        for (const tile of document.querySelectorAll<HTMLCanvasElement>(".vm3-page canvas")) {
          small.clearRect(0, 0, side, side);
          small.drawImage(tile, 0, 0, side, side);
          const { data } = small.getImageData(0, 0, side, side);
          const area = (tile.width * tile.height) / side ** 2;
          for (let at = 0; at < data.length; at += 4) {
            const colour = data.subarray(at, at + 4).join();
            areas.set(colour, (areas.get(colour) ?? 0) + area);
          }
          if (areas.size > 2) return false;
        }
        const [most = 0, other = 0] = [...areas.values()].sort((a, b) => b - a);
        return other <= 0.03 * most;
      };
      /** What programs say to each other is no sentence for people. */
      const isSentence = (text: string) =>
        /^[“A-Z0-9]/.test(text) &&
        !/\b(E[A-Z]{4,}|undefined|null|NaN|\w+Error|is not (a function|a constructor|defined|iterable)|Cannot|JSON)\b/.test(
          text,
        );

      /** Told by what went wrong unseen; what a reader reports beside its sentence is none of it. */
      const complaints: string[] = [];
      const hear = (...about: unknown[]) => {
        const text = about.map((each) =>
          each instanceof Error ? (each.stack ?? String(each)) : String(each),
        );
        if (/could not draw|TypeError|RangeError|ReferenceError/.test(text.join(" ")))
          complaints.push(text.join(" ").slice(0, 400));
      };
      console.error = hear;
      addEventListener("error", ({ error }) => hear(error));
      addEventListener("unhandledrejection", ({ reason }) => hear(reason));

      const outcomes: { taken: boolean; fault: string | null }[] = [];
      for (const { name, data } of files) {
        const bytes = Uint8Array.from(atob(data), (each) => each.charCodeAt(0));
        const transfer = new DataTransfer();
        transfer.items.add(new File([bytes], name));
        for (const toast of said()) old.set(toast, toast.textContent);
        const before = count(taken);
        const tabs = count(".vd-tab");
        const element = document.querySelector<HTMLInputElement>(place)!;
        if (element.type === "file") {
          element.files = transfer.files;
          element.dispatchEvent(new Event("change", { bubbles: true }));
        } else {
          const box = element.getBoundingClientRect();
          const [clientX, clientY] = [box.x + box.width / 2, box.y + box.height / 2];
          const about = { dataTransfer: transfer, bubbles: true, cancelable: true, clientX, clientY };
          element.dispatchEvent(new DragEvent("drop", about));
        }
        const came = await until(() => count(taken) > before || said().length > 0, 60_000);
        await drawn();
        const isTaken = count(taken) > before;
        // Its picture may still be on its way, and so may a word about it.
        const shows = taken.includes(".vm3-page") && count(".vm3-page") > 0;
        const seen = !shows || (await until(() => !isBlank() || said().length > 0, 20_000));
        const texts = said().map(({ textContent }) => textContent ?? "");
        const words = texts.find((text) => !isSentence(text));
        const broken = document.querySelector(".vd-failed h2, .kv-failed p")?.textContent;
        const fault =
          (!came && "nothing comes of it, and nothing is said") ||
          broken ||
          (words && `says “${words}”`) ||
          (!seen && "opened blank, without a word") ||
          complaints[0] ||
          (count(".vd-tab") < tabs && "another tab has gone");
        outcomes.push({ taken: isTaken, fault: fault || null });
        if (fault) break;
        if (isTaken && away) {
          document.querySelector<HTMLElement>(away)?.click();
          await until(() => count(taken) <= before, 20_000);
        }
      }
      return outcomes;
    },
    {
      door,
      files: files.map(({ name, bytes }) => ({ name, data: Buffer.from(bytes).toString("base64") })),
    },
  );
