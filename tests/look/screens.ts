import { copyFileSync, cpSync } from "node:fs";
import { join } from "node:path";
import { startService } from "../../demo/service.mjs";
import { signIn } from "../hand/sign-in.ts";
import type { Studio } from "../hand/studio.ts";

type Open = (studio: Studio) => Promise<unknown>;

/** Screens that are reached from the same place, one after another in one window */
export interface Series {
  /** What runs beside the studio for as long as the series lasts */
  readonly beside?: () => Promise<{ environment: Readonly<Record<string, string>>; close(): void }>;
  readonly begin: Open;
  readonly screens: Readonly<Record<string, Open>>;
}

const press =
  (...names: readonly string[]): Open =>
  async (studio) => {
    for (const name of names) await studio.press(studio.find(name).first());
  };

const key =
  (chord: string): Open =>
  (studio) =>
    studio.key(chord);

/** What the palette finds by this name, run on what is selected by its name in the list of layers */
const command =
  (name: string, layer?: string): Open =>
  async (studio) => {
    if (layer) await select(layer)(studio);
    await studio.key("Control+K");
    await studio.page.getByRole("dialog", { name: "Command palette" }).waitFor();
    await studio.type(name);
    await studio.key("Enter");
  };

/** A press on the chosen tab would fold the panel. */
const showLayers: Open = async (studio) => {
  const tab = studio.find("Layers", "tab");
  if ((await tab.getAttribute("aria-selected")) === "false") await tab.click();
};

/** A dialog, once its picture is worked out */
const drawn =
  (open: Open): Open =>
  async (studio) => {
    await open(studio);
    await studio.page.locator("[role=dialog] h1, [role=dialog] h2").first().waitFor();
    const waiting = studio.page.getByText(/^(Tracing|Getting the picture ready|Drawing the preview)…$/);
    // Without a graphics card a scene takes long: then its sheet is pictured as it waits.
    await waiting
      .first()
      .waitFor({ state: "hidden" })
      .catch(() => undefined);
  };

const select =
  (...layers: readonly string[]): Open =>
  async (studio) => {
    await showLayers(studio);
    for (const [place, name] of layers.entries()) {
      await studio
        .find(name, "treeitem")
        .first()
        .click({ modifiers: place ? ["Control"] : [] });
    }
  };

const menu =
  (name: string): Open =>
  (studio) =>
    studio.page.locator(".vm3-menubar button").getByText(name, { exact: true }).click();

/** `shows` is there once the work is. */
const example =
  (name: string, ending = "vemble", shows = ".vm3-page canvas"): Open =>
  async (studio) => {
    const file = join(studio.home, "Documents", `${name}.${ending}`);
    copyFileSync(`examples/${name}.${ending}`, file);
    await studio.startSecond([file]);
    await studio.page.locator(shows).first().waitFor();
    await studio.page.waitForTimeout(1500);
  };

const clip =
  (name: string, tab?: string): Open =>
  async (studio) => {
    // Only the tracks in view hold clips.
    await studio.page.locator(".kv-tracks").evaluate((tracks) => tracks.scrollTo(0, 0));
    await studio.page.locator(".kv-clip").filter({ hasText: name }).first().click();
    // The bins have tabs of the same names, and stand before the inspector.
    if (tab) await studio.page.getByRole("tab", { name: tab }).last().click();
  };

/** Screens that are reached alike, such as "tool-pen" and "tool-brush" */
const each = (kind: string, names: readonly string[], open: (name: string) => Open): Record<string, Open> =>
  Object.fromEntries(
    names.map((name) => [
      `${kind}-${name
        .toLowerCase()
        .match(/[a-z]+/g)!
        .join("-")}`,
      open(name),
    ]),
  );

const develop: Open = async (studio) => {
  await studio.press("Darkroom");
  await studio.page.locator(".photo-grid .cell").first().click();
  await studio.key("d");
  await studio.page.getByRole("slider", { name: "Exposure" }).first().waitFor();
};

const createPage = (page: string): Open => press("Create new", page);
const settingsPage = (page: string): Open => press("Settings", page);
const tool =
  (name: string): Open =>
  (studio) =>
    studio.take(name);
const photo = "Lighthouse at dusk.jpg";

/** Every panel, dialog, menu and state; `npm run look` takes their pictures. What is new joins by a line. */
export const series: Readonly<Record<string, Series>> = {
  home: {
    begin: async () => undefined,
    screens: {
      home: async () => undefined,
      ...each(
        "create",
        ["Start", "Logos & shapes", "Brand guidelines", "Amazon A+", "Templates", "Print & books", "Recent"],
        createPage,
      ),
      "print-set-up": async (studio) => {
        await createPage("Print & books")(studio);
        await studio.page.getByRole("button", { name: /^Print setup/ }).click();
      },
      ...each(
        "settings",
        [
          "General",
          "Appearance",
          "Canvas & input",
          "Performance",
          "Scratch disk",
          "Storage",
          "Updates",
          "Shortcuts",
        ],
        settingsPage,
      ),
      magazine: async (studio) => {
        await createPage("Print & books")(studio);
        await studio.page.getByRole("button", { name: /^Magazine/ }).click();
      },
      palette: key("Control+K"),
      darkroom: press("Darkroom"),
    },
  },
  cover: {
    begin: example("Saltmoth cover"),
    screens: {
      editor: async () => undefined,
      text: select("SALTMOTH"),
      "text-in-hand": async (studio) => {
        await command("Edit text", "SALTMOTH")(studio);
      },
      fonts: async (studio) => {
        await select("SALTMOTH")(studio);
        await studio.page.getByRole("button", { name: /^Font/ }).first().click();
      },
      group: select("Lighthouse"),
      path: select("Body"),
      several: select("ISOLDE MARRIN", "SALTMOTH"),
      points: async (studio) => {
        await select("Body")(studio);
        await studio.take("Edit points");
      },
      ...each(
        "menu",
        ["File", "Edit", "Layer", "Select", "Object", "Image", "Artboard", "View", "Type", "Help"],
        menu,
      ),
      "context-menu": (studio) => studio.press([600, 500], { button: "right" }),
      export: command("Export"),
      "print-pdf": command("Print PDF (CMYK"),
      "save-as": command("Save as"),
      "find-and-replace": command("Find and replace"),
      grids: command("Grids"),
      "resize-to-formats": command("Resize to"),
      "new-artboards": command("New artboard"),
      "layer-style": command("Layer style", "SALTMOTH"),
      ...each(
        "style",
        ["Styles", "Bevel & emboss", "Gradient overlay", "Drop shadow", "Halftone shading"],
        (name) => async (studio) => {
          await command("Layer style", "SALTMOTH")(studio);
          await studio.page.getByRole("dialog").getByText(name, { exact: true }).click();
        },
      ),
      "blend-modes": async (studio) => {
        await select("SALTMOTH")(studio);
        await studio.press("Blend mode: Normal");
      },
      "colour-picker": async (studio) => {
        await select("Body")(studio);
        await studio.page.locator(".vemble-panel").getByLabel("Fill", { exact: true }).click();
      },
      "effects-menu": async (studio) => {
        await select("Body")(studio);
        await studio.press("Effect");
      },
      looks: async (studio) => {
        await select("Body")(studio);
        await studio.press("Looks");
      },
      "text-styles": command("Text styles"),
      "transform-each": command("Transform each", "SALTMOTH"),
      recolour: command("Recolour artwork"),
      "colour-swatches": command("Swatches"),
      symbols: command("Symbols"),
      "offset-path": command("Offset path", "Body"),
      "brush-along-path": command("Brush along path", "Body"),
      "qr-code": command("QR code"),
      mockups: command("Quick mockups"),
      actions: command("Actions"),
      versions: command("Version history"),
      "keyboard-shortcuts": command("Keyboard shortcuts"),
      report: command("Report a problem"),
      about: command("About Vemble"),
      "save-as-template": command("Save as my template"),
      "smart-mockups": command("Smart mockups"),
      "recent-shelf": async (studio) => {
        await studio.key("Control+N");
        await studio.page
          .getByRole("dialog")
          .getByRole("button", { name: /^Recent/ })
          .click();
      },
      "brush-maker": command("Brush maker"),
      ...each("tab", ["Swatches", "Adjustments", "History", "Artboards"], (name) => async (studio) => {
        await studio.find(name, "tab").click();
      }),
      ...each(
        "tool",
        [
          "Pen",
          "Pencil",
          "Brush",
          "Blob brush",
          "Text",
          "Grid",
          "Gradient",
          "Halftone shading",
          "Fill (live paint)",
          "Paint bucket",
          "Crop",
          "Eraser",
          "Lasso (select)",
        ],
        tool,
      ),
      ...each(
        "workspace",
        ["Logo", "Photo", "Paint", "Layout", "Design"],
        (name) => (studio) => studio.press(name),
      ),
      ...each("panel", ["Shapes", "Elements", "Uploads", "Brand"], (name) => async (studio) => {
        await studio.press(`${name} panel`);
      }),
      "elements-pack": async (studio) => {
        await press("Shapes panel", "Elements panel")(studio);
        await studio.page.locator(".vm3-pack").first().click();
      },
      "elements-search": async (studio) => {
        await press("Shapes panel", "Elements panel")(studio);
        await studio.page.getByLabel("Search elements").fill("moth");
      },
      // These stay, whoever closes their dialogs.
      "blend-options": async (studio) => {
        await select("Body", "Behind the body")(studio);
        await studio.key("Control+Alt+B");
        await command("Blend options")(studio);
      },
      "save-changes": async (studio) => {
        await select("SALTMOTH")(studio);
        await studio.key("ArrowRight");
        await studio.key("Control+W");
      },
      repeat: command("Repeat", "Body"),
      adjustment: async (studio) => {
        await studio.find("Adjustments", "tab").click();
        await studio.press("Curves");
      },
      proof: command("Proof colours"),
    },
  },
  photo: {
    begin: async (studio) => {
      await example("Saltmoth quote card")(studio);
      await select(photo)(studio);
      await studio.find("Unlock").first().click();
    },
    screens: {
      picture: select(photo),
      "photo-panel": async (studio) => {
        await select(photo)(studio);
        await studio.press("Photo");
      },
      "before-and-after": async (studio) => {
        await select(photo)(studio);
        await press("Photo", "Compare")(studio);
      },
      ...each("tool", ["Clone stamp", "Magic wand", "Remove"], tool),
      "photo-curves": async (studio) => {
        await select(photo)(studio);
        await press("Photo", "Curves & HSL colour mixer…")(studio);
      },
      trace: drawn(command("Image trace", photo)),
      liquify: drawn(command("Liquify", photo)),
      "puppet-warp": drawn(command("Puppet warp", photo)),
      "select-and-mask": drawn(async (studio) => {
        await command("Reveal all", photo)(studio);
        await command("Select & Mask")(studio);
      }),
      envelope: command("Envelope distort", photo),
    },
  },
  wrap: {
    begin: example("Saltmoth print wrap"),
    screens: { wrap: async () => undefined },
  },
  service: {
    beside: async () => {
      const { origin, close } = await startService();
      return { environment: { VEMBLE_PLIMSA_ORIGIN: origin }, close };
    },
    begin: async (studio) => {
      await signIn(studio);
      await example("Saltmoth cover")(studio);
    },
    screens: {
      account: press("@ottoline"),
      ...each("panel", ["Photos", "Books", "Commons"], (name) => (studio) => studio.press(`${name} panel`)),
      "post-to-plimsa": command("Post to Plimsa"),
      "share-to-the-commons": command("Share to the Commons"),
    },
  },
  photos: {
    begin: async (studio) => {
      const folder = join(studio.home, "Pictures");
      cpSync("public/vemble-art/starts", folder, { recursive: true });
      await press("Darkroom", "Import folder")(studio);
      await studio.chooseFile(folder);
      await studio.page.locator(".photo-grid .cell img").nth(4).waitFor();
    },
    screens: {
      photos: async () => undefined,
      "photo-in-hand": async (studio) => {
        await studio.press("Darkroom");
        await studio.page.locator(".photo-grid .cell").first().click();
      },
      develop,
      "develop-presets": async (studio) => {
        await develop(studio);
        await studio.find("Presets", "tab").click();
      },
      "develop-crop": async (studio) => {
        await develop(studio);
        await studio.press("Crop");
      },
      "photo-menu": async (studio) => {
        await studio.press("Darkroom");
        await studio.page.locator(".photo-grid .cell").first().click({ button: "right" });
      },
      "photo-large": async (studio) => {
        await studio.press("Darkroom");
        await studio.page.locator(".photo-grid .cell").first().click();
        await studio.key("e");
      },
      "photos-compared": async (studio) => {
        await studio.press("Darkroom");
        await studio.page.locator(".photo-grid .cell").first().click();
        await studio.page
          .locator(".photo-grid .cell")
          .nth(1)
          .click({ modifiers: ["Control"] });
        await studio.key("c");
      },
      "photo-export": async (studio) => {
        await studio.press("Darkroom");
        await studio.page.locator(".photo-grid .cell").first().click();
        await studio.press("Export photo…");
      },
    },
  },
  kivo: {
    begin: async (studio) => {
      await studio.press("Vemble's Kivo");
      // Keys pressed before it is there go nowhere.
      await studio.page.getByText("New project").first().waitFor();
    },
    screens: {
      kivo: async () => undefined,
      "kivo-edit": key("Control+N"),
      "kivo-colour": key("Shift+Digit2"),
      "kivo-sound": key("Shift+Digit3"),
      "kivo-deliver": key("Shift+Digit4"),
    },
  },
  trailer: {
    begin: example("Saltmoth trailer", "vemblekivo", ".kv-clip"),
    screens: {
      trailer: async () => undefined,
      "trailer-title": clip("Tonight the moths"),
      "trailer-effects": clip("Film look", "Effects"),
      ...each(
        "bin",
        ["Titles & graphics", "Transitions", "Effects", "Sounds", "Media"],
        (name) => (studio) => studio.find("Bins", "tablist").getByTitle(name).click(),
      ),
      ...each("inspector", ["Video", "Motion", "Masks"], (name) => clip("Film look", name)),
      "inspector-letters": clip("SALTMOTH", "3D"),
      "inspector-sound": async (studio) => {
        await studio.find("Bins", "tablist").getByTitle("Sounds").click();
        await studio.page.locator(".kv-library .kv-tile").first().click();
        await studio.find("Audio", "tab").click();
      },
      "clip-menu": async (studio) => {
        await studio.page.locator(".kv-tracks").evaluate((tracks) => tracks.scrollTo(0, 0));
        await studio.page
          .locator(".kv-clip")
          .filter({ hasText: "Tonight" })
          .first()
          .click({ button: "right" });
      },
      "trailer-keys": key("Control+Alt+Shift+K"),
      // It stays open under the pages that follow.
      "trailer-graph": async (studio) => {
        await clip("Tonight the moths", "Motion")(studio);
        await studio.press("Pop in");
        await studio.press("Graph");
        // With all keyframes selected, Tab reaches each of them.
        await studio.page.locator(".kv-graph").focus();
        await studio.key("Control+A");
      },
      "trailer-colour": key("Shift+Digit2"),
      ...each(
        "colour",
        ["Curves", "Hue curves", "Qualifier", "Window", "Blur & detail", "LUT & log"],
        (name) => (studio) => studio.find(name, "tab").click(),
      ),
      "trailer-sound": key("Shift+Digit3"),
      ...each(
        "sound",
        ["Loudness", "Auto-duck", "Sound designer"],
        (name) => (studio) => studio.find(name, "tab").click(),
      ),
      "trailer-deliver": key("Shift+Digit4"),
    },
  },
  brontivo: {
    begin: press("Brontivo"),
    screens: { brontivo: async () => undefined, "brontivo-scene": press("New scene") },
  },
  stage: {
    begin: example("Saltmoth stage", "bvscene", ".bv-canvas"),
    screens: {
      stage: async () => undefined,
      "stage-person": press("In the scene", "Nell Harrow"),
      ...each("stage", ["Lantern", "Lighthouse", "Sea", "Nell"], (name) => async (studio) => {
        await studio.press("In the scene");
        await studio.page
          .locator(".bv-left")
          .getByText(new RegExp(`^(\\d · )?${name}$`))
          .last()
          .click();
      }),
      "stage-video": drawn(press("Export", "Video")),
      "stage-storyboard": press("Storyboard"),
      "stage-export": drawn(press("Export")),
    },
  },
};

/** Back to where the series began, as far as Escape leads. */
export async function leaveScreen(studio: Studio): Promise<void> {
  const open = studio.page.locator(
    "[role=dialog], [role=alertdialog], [role=menu], dialog[open], .vm3-popover-body",
  );
  for (let times = 0; times < 6 && (await open.count()); times++) await studio.key("Escape");
}
