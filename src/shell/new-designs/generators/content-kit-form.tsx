import { useMemo, useState } from "react";
import {
  arrangeShopPage,
  buildContentKit,
  buildShopPage,
  contentKits,
  sampleTexts,
} from "../../../design/generators/content-kit/content-kit.ts";
import { fontsOf, kitThemes } from "../../../design/generators/content-kit/kit-themes.ts";
import { withFonts } from "../../../render/text/with-fonts.ts";
import { openDesignTab } from "../../tabs/tabs.ts";
import { useThumbnails } from "../thumbnails-when-idle.ts";
import { Line } from "./brand-form.tsx";
import { GeneratorFoot } from "./generator-foot.tsx";
import "./generators.css";

/** Makes the pictures of a shop's page, each at its exact size. `leave` closes the dialog and then runs what it is given. */
export function ContentKitForm({ leave }: { readonly leave: (action: () => void) => void }) {
  const [theme, pickTheme] = useState(kitThemes[0]);
  const [kit, pickKit] = useState(contentKits[0]);
  const [texts, setTexts] = useState(sampleTexts);
  // The previews have the words of the time at which the theme was picked.
  // biome-ignore lint/correctness/useExhaustiveDependencies: drawing them anew with each letter would be too slow
  const pages = useMemo(
    () =>
      contentKits.map((one) => ({
        id: `${theme.id}:${one.id}`,
        make: (pause: () => Promise<void>) =>
          withFonts(() => buildShopPage(one, theme, texts, pause), fontsOf(theme)),
      })),
    [theme],
  );
  const thumbnails = useThumbnails(pages, 280);
  const change = (part: Partial<typeof texts>) => setTexts((old) => ({ ...old, ...part }));
  const sizes = [...new Set(kit.modules.map(({ width, height }) => `${width} × ${height}`))].join(", ");

  const create = async () => {
    const doc = await withFonts(() => buildContentKit(kit, theme, texts));
    const title = `${texts.title || "A+"} — A+ ${kit.name}`;
    leave(() => void openDesignTab({ doc, title, persona: "layout" }));
  };

  return (
    <form
      className="vd-generator"
      onSubmit={(event) => {
        event.preventDefault();
        void create();
      }}
    >
      <p>
        Every module at Amazon's exact pixel size — one artboard each, ready to export as JPG or PNG and
        upload to A+ Content Manager (or KDP's A+ for books).
      </p>
      <fieldset className="vd-kit-themes" aria-label="Theme" data-arrows>
        {kitThemes.map((one) => (
          <button type="button" key={one.id} aria-pressed={one === theme} onClick={() => pickTheme(one)}>
            <i style={{ background: one.accent }} />
            {one.name}
          </button>
        ))}
      </fieldset>
      <div className="vd-kits" data-arrows>
        {contentKits.map((one) => {
          const picture = thumbnails.get(`${theme.id}:${one.id}`);
          const { width, height } = arrangeShopPage(one);
          return (
            <button type="button" key={one.id} aria-pressed={one === kit} onClick={() => pickKit(one)}>
              <span className="page" style={{ background: theme.paper, aspectRatio: width / height }}>
                {picture && <img src={picture} alt="" />}
              </span>
              <span>
                <b>{one.name}</b>
                <small>{one.note}</small>
                <small>{one.modules.length} modules</small>
              </span>
            </button>
          );
        })}
      </div>
      <div className="vd-kit-texts">
        <Line label="Book or product title" value={texts.title} onChange={(title) => change({ title })} />
        <Line label="Author or brand" value={texts.author} onChange={(author) => change({ author })} />
        <Line label="Tagline" value={texts.tagline} onChange={(tagline) => change({ tagline })} />
      </div>
      <GeneratorFoot summary={`${kit.name} · ${theme.name} · ${sizes}`} action="Create A+ kit" />
    </form>
  );
}
