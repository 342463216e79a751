/*
 * Shows the dialog for new designs as a row of sections, of which one is drawn at a time. Which
 * section shows and which template filter is set live here, so they outlast a change of section
 * and a start tile can set both at once. Forms and tiles get `leave`, through which they close the
 * dialog and then do their work.
 */
import { useState } from "react";
import { type DialogSection, SectionsModal } from "../../kit/index.ts";
import { type ShellDialogProps, useShell } from "../shell.ts";
import { openFromDialog, openPaths } from "../tabs/open.ts";
import { CustomSizeForm } from "./custom-size-form.tsx";
import { BrandForm } from "./generators/brand-form.tsx";
import { ContentKitForm } from "./generators/content-kit-form.tsx";
import { RecentDesigns } from "./recent-designs.tsx";
import { StartTiles } from "./start-tiles.tsx";
import { logoSizes, printStarts, quickStarts, type Start } from "./starts.ts";
import { useTemplateThumbnails } from "./template-thumbnails.ts";
import { TemplateTiles } from "./template-tiles.tsx";
import "./create-new-dialog.css";

type SectionID = "start" | "logo" | "brand" | "aplus" | "templates" | "print" | "recent";

const sections: readonly DialogSection<SectionID>[] = [
  { id: "start", label: "Start", icon: "sparkle" },
  { id: "logo", label: "Logos & shapes", icon: "shapes" },
  { id: "brand", label: "Brand guidelines", icon: "palette" },
  { id: "aplus", label: "Amazon A+", icon: "grid" },
  { id: "templates", label: "Templates", icon: "template" },
  { id: "print", label: "Print & books", icon: "print" },
  { id: "recent", label: "Recent", icon: "history" },
];

/**
 * A section that is left out here gets no heading from the dialog.
 */
const headings: Readonly<Partial<Record<SectionID, string>>> = {
  start: "Quick start",
  logo: "Start a logo",
  aplus: "Amazon A+ content",
  recent: "Recent designs",
};

/** Where every new design begins; opens at the section that `detail` names. */
export function CreateNewDialog({ detail, onClose }: ShellDialogProps) {
  const recent = useShell((state) => state.recent);
  // `detail` is read only when the dialog mounts. A missing or unknown one falls back to "start",
  // and later changes come from the user or a start tile.
  const [shown, show] = useState(() => sections.find(({ id }) => id === detail)?.id ?? "start");
  const [filter, setFilter] = useState("Featured");
  // Hooks have to run at every render, so the section is chosen by the argument: null while the
  // templates don't show.
  const thumbnails = useTemplateThumbnails(shown === "templates" ? filter : null);
  // Closes first, so that whatever the action opens comes after this dialog has been told to go.
  // The action must not count on the dialog still being mounted.
  const leave = (action: () => void) => {
    onClose();
    action();
  };
  // Most starts carry a function to run after closing. The word "magazines" instead keeps the
  // dialog open and turns to the templates, filtered by "Magazine".
  const start = ({ action }: Start) => {
    if (action !== "magazines") return leave(action);
    setFilter("Magazine");
    show("templates");
  };
  return (
    <SectionsModal
      title="Create new"
      className="vd-create"
      sections={sections.map((section) =>
        section.id === "recent" && recent.length ? { ...section, badge: recent.length } : section,
      )}
      heading={headings[shown]}
      shown={shown}
      onShow={show}
      onClose={onClose}
    >
      {shown === "start" && (
        <>
          <StartTiles starts={quickStarts} onStart={start} quick />
          <CustomSizeForm leave={leave} />
        </>
      )}
      {shown === "logo" && (
        <>
          <p>
            Transparent artboard, the Logo workspace, the grid switched on and the Shapes library open.
            Overlap shapes, then press <kbd>M</kbd> to build.
          </p>
          <StartTiles starts={logoSizes} onStart={start} />
        </>
      )}
      {shown === "brand" && <BrandForm leave={leave} />}
      {shown === "aplus" && <ContentKitForm leave={leave} />}
      {shown === "templates" && (
        <TemplateTiles filter={filter} onFilter={setFilter} thumbnails={thumbnails} leave={leave} />
      )}
      {shown === "print" && (
        <>
          <p>Trim size, bleed and safe margins, paperback wraps with spine maths, and print-ready PDFs.</p>
          <StartTiles starts={printStarts} onStart={start} />
        </>
      )}
      {shown === "recent" && (
        <RecentDesigns
          recent={recent}
          onOpen={(path) => leave(() => void openPaths([path]))}
          onSearch={() => leave(() => void openFromDialog())}
        />
      )}
    </SectionsModal>
  );
}
