import { useEffect, useLayoutEffect, useMemo, useRef, useState } from "react";
import { useEditor } from "../../canvas/editor/use-editor.ts";
import { type QrCheck, qrChecks } from "../../design/qr/checks.ts";
import { placedCodeSpec } from "../../design/qr/code-layers.ts";
import { plainSpec } from "../../design/qr/spec.ts";
import { Button } from "../../kit/index.ts";
import { context2D } from "../../render/canvas.ts";
import { pictures } from "../../store/pictures.ts";
import { LargeTool } from "../large-tool/large-tool.tsx";
import { codePlace, coloursOf, groundBeneath, printedSquare } from "./code-place.ts";
import { useCodePreview, useDesignedCode } from "./code-preview.ts";
import { ContentFields } from "./content-fields.tsx";
import { placeQrCode } from "./place-qr-code.ts";
import { Presets, StyleControls } from "./style-controls.tsx";
import "../../kit/icons/tool-icons.ts";
import "./qr-designer.css";

const verdicts: Readonly<Record<"same" | "other" | "nothing", QrCheck>> = {
  same: { level: "good", text: "Scanned it here — it reads correctly." },
  other: { level: "warn", text: "It scans, but read back something different. Check the details." },
  nothing: {
    level: "bad",
    text: "It couldn't be read here. Try more contrast, plainer dots, or a smaller logo.",
  },
};

const signs = { good: "✓", warn: "!", bad: "✕" } as const;

interface QrDesignerProps {
  /** The group of the code to be edited; else a new one is made. */
  readonly detail?: unknown;
  readonly onClose: () => void;
}

export function QrDesigner({ detail, onClose }: QrDesignerProps) {
  const editor = useEditor();
  const [place] = useState(() => codePlace(editor, detail));
  const { doc, board, group } = place;
  const [first] = useState(() => (group ? placedCodeSpec(board, group, doc.assets) : plainSpec));
  const [spec, setSpec] = useState(first);
  // Nobody else holds the logo until the code is placed.
  const held = useRef(spec);
  held.current = spec;
  useEffect(() => pictures.addHolder(() => [held.current]), []);

  const page = board.transparent ? "#ffffff" : board.background || "#ffffff";
  const [ground, setGround] = useState<HTMLCanvasElement | null>(null);
  useEffect(() => {
    let open = true;
    groundBeneath(place, editor.images).then(
      (canvas) => open && setGround(canvas),
      () => undefined,
    );
    return () => {
      open = false;
    };
  }, [place, editor]);
  const beneath = useMemo(() => (ground ? coloursOf(ground) : [page]), [ground, page]);

  const code = useDesignedCode(spec);
  const seeThrough = spec.background === "transparent";
  const { picture, read, failed } = useCodePreview(code, (seeThrough && ground) || page, editor.images);
  const designed = code && typeof code !== "string" ? code : null;
  const checks = designed
    ? [
        ...(read ? [verdicts[read]] : []),
        ...qrChecks(spec, {
          ground: beneath,
          version: designed.version,
          square: printedSquare(place, designed.size + 2 * spec.margin),
        }),
      ]
    : [];
  const reason =
    typeof code === "string"
      ? code
      : failed
        ? "The preview couldn't be drawn."
        : !code && "Type a link or some text to make a code.";

  return (
    <LargeTool
      title={group ? "Edit QR code" : "QR code"}
      eyebrow="QR DESIGNER"
      icon="qr"
      className="vm3-qr"
      changed={spec !== first}
      onClose={onClose}
      subject={
        <>
          <b>{board.name}</b> · {board.width} × {board.height}
        </>
      }
      end={
        <Button
          kind="primary"
          icon="check"
          disabled={!designed}
          onClick={() => {
            placeQrCode(editor, place, spec);
            onClose();
          }}
        >
          {group ? "Update code" : "Add to design"}
        </Button>
      }
      which={
        <>
          <h3>What it opens</h3>
          <ContentFields content={spec.content} onChange={(content) => setSpec({ ...spec, content })} />
          <h3>Style</h3>
          <Presets set={(patch) => setSpec((old) => ({ ...old, ...patch }))} />
        </>
      }
      how={<StyleControls spec={spec} set={(patch) => setSpec((old) => ({ ...old, ...patch }))} />}
      hint="Made of real vector shapes, so it stays sharp at any size and you can still recolour each part."
    >
      <figure>
        {reason || !picture ? (
          <p style={{ background: page }}>
            <span>{reason}</span>
          </p>
        ) : (
          <Picture canvas={picture} />
        )}
        <ul>
          {checks.map(({ level, text }) => (
            <li key={text} className={level}>
              <b>{signs[level]}</b>
              {text}
            </li>
          ))}
          {designed && !read && <li>Always test with your own phone before printing.</li>}
        </ul>
      </figure>
    </LargeTool>
  );
}

function Picture({ canvas }: { readonly canvas: HTMLCanvasElement }) {
  const shown = useRef<HTMLCanvasElement>(null);
  useLayoutEffect(() => {
    const { width, height } = canvas;
    Object.assign(shown.current!, { width, height });
    context2D(shown.current!).drawImage(canvas, 0, 0);
  }, [canvas]);
  return <canvas ref={shown} role="img" aria-label="QR code preview" />;
}
