import { useMemo, useState } from "react";
import { counted } from "../../base/counted.ts";
import { dayOf } from "../../base/date-and-time.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { activeArtboard } from "../../design/document.ts";
import {
  Button,
  CheckBox,
  ProFooter,
  SegmentedControl,
  Select,
  TextArea,
  TextField,
  useSlice,
  Written,
} from "../../kit/index.ts";
import { account } from "../../service/account.ts";
import type { PostDraft } from "../../service/api/records.ts";
import type { Failure } from "../../service/api/request.ts";
import {
  cropNote,
  formatWarning,
  fullCaption,
  longestCaption,
  mostPictures,
  oneKivo,
  type Post,
  type PostStep,
  type PostTime,
  readTags,
} from "../../service/post.ts";
import { PostBoards } from "./post-boards.tsx";

export interface PostProblem extends Failure {
  /** Pictures that the service has already */
  readonly sent: number;
}

/** What the form begins with */
export interface PostStart {
  /** Ids; the active artboard when there are none */
  readonly boards?: readonly string[];
  readonly when?: When;
}

interface PostFormProps {
  readonly start: PostStart;
  /** What runs; null while nothing does */
  readonly step: PostStep | null;
  readonly problem: PostProblem | null;
  readonly onSubmit: (post: Post, time: PostTime) => void;
  readonly onWrite: (caption: string) => void;
  readonly onSignIn: () => void;
  readonly onClose: () => void;
}

const kinds = [
  { value: "general", label: "Everyday" },
  { value: "writing_update", label: "Writing update" },
  { value: "arc_call", label: "Looking for ARC readers" },
  { value: "beta_call", label: "Looking for beta readers" },
  { value: "street_team_call", label: "Street team call" },
];

const formats = [
  { value: "post", label: "Post — stays on your profile" },
  { value: "kivo", label: "Kivo — 24 hours" },
] as const;

type When = "now" | "schedule" | "draft";
const times = [
  { value: "now", label: "Post now" },
  { value: "schedule", label: "Schedule" },
  { value: "draft", label: "Draft on Plimsa" },
] as const;

const two = (number: number) => String(number).padStart(2, "0");

/** As the fields for date and time write it, in the user's own time */
function inAnHour(): { date: string; time: string } {
  const then = new Date(Date.now() + 3_600_000);
  return { date: dayOf(then), time: `${two(then.getHours())}:${two(then.getMinutes())}` };
}

export function PostForm(props: PostFormProps) {
  const { start, step, problem, onSubmit, onWrite, onSignIn, onClose } = props;
  const editor = useEditor();
  const doc = useEditorState((state) => state.doc);
  const title = useEditorState((state) => state.title);
  const handle = useSlice(account, (state) => state.handle);
  const [picked, setPicked] = useState(() => {
    const known = (start.boards ?? []).filter((id) => doc.artboards.some((board) => board.id === id));
    return known.length ? known.slice(0, mostPictures) : [activeArtboard(doc).id];
  });
  const [typed, setTyped] = useState("");
  const [tags, setTags] = useState("");
  const [postType, setPostType] = useState("general");
  const [format, setFormat] = useState<PostDraft["format"]>("post");
  const [madeWith, setMadeWith] = useState(true);
  const [when, setWhen] = useState<When>(start.when ?? "now");
  const [moment, setMoment] = useState(inAnHour);
  const [refusal, setRefusal] = useState("");
  const { caption, credits } = useMemo(
    () => fullCaption(doc, picked, typed, madeWith),
    [doc, picked, typed, madeWith],
  );
  const boards = picked.flatMap((id) => doc.artboards.find((board) => board.id === id) ?? []);
  const warning = formatWarning(format, boards);
  const busy = step !== null;

  function submit(): void {
    const wrong =
      format === "kivo" && boards.length !== 1
        ? oneKivo
        : caption.length > longestCaption
          ? "Plimsa captions can be up to 2,200 characters."
          : "";
    setRefusal(wrong);
    if (wrong || busy || !boards.length) return;
    const time = { now: "now", draft: null, schedule: new Date(`${moment.date}T${moment.time}`) } as const;
    const draft = { caption, postType, format, tags: readTags(tags) };
    onSubmit({ design: doc, title, boardIDs: boards.map(({ id }) => id), draft }, time[when]);
  }

  const action =
    when === "schedule"
      ? "Schedule post"
      : when === "draft"
        ? "Save draft"
        : format === "kivo"
          ? "Share Kivo"
          : "Post to Plimsa";
  // Whoever has signed in again needs no word about it.
  const settled = problem?.signedOut && handle !== null;
  const told = refusal ? { text: refusal, signedOut: false } : settled ? null : problem;
  return (
    <>
      <div className={busy ? "vm3-post busy" : "vm3-post"}>
        <section>
          <h3>
            Artboards <small>— tick up to {mostPictures}, in posting order</small>
          </h3>
          <PostBoards
            doc={doc}
            images={editor.images}
            picked={picked}
            sent={step?.sent ?? (problem?.sent || null)}
            onChange={setPicked}
            disabled={busy}
          />
          {boards.some((board) => cropNote(board)) && (
            <p>
              Artboards marked <em>!</em> are outside Plimsa's 4:5 to 1.91:1 range and will be cropped in the
              pellow (the full picture opens on tap).
            </p>
          )}
          {warning && <p>{warning}</p>}
        </section>
        <section inert={busy}>
          <Written label="Caption" fills>
            <TextArea
              label="Caption"
              rows={6}
              maxLength={2000}
              placeholder="What would you like to tell your readers?"
              value={typed}
              onChange={(text) => {
                setTyped(text);
                onWrite(text);
              }}
            />
          </Written>
          <div className="vm3-two">
            <Written label="Kind of post">
              <Select label="Kind of post" value={postType} options={kinds} onChange={setPostType} />
            </Written>
            <Written label="Format">
              <Select label="Format" value={format} options={formats} onChange={setFormat} />
            </Written>
          </div>
          <Written label="Tags">
            <TextField label="Tags" placeholder="bookstagram, coverreveal" value={tags} onChange={setTags} />
          </Written>
          <div>
            <CheckBox label="Add “Made in Vemble ✦”" checked={madeWith} onChange={setMadeWith} />
            {credits.length > 0 && (
              <small>Photo credits are added automatically: {credits.join(" · ")}</small>
            )}
          </div>
          <Written label="When">
            <SegmentedControl<When> label="When" radio value={when} options={times} onChange={setWhen} />
          </Written>
          {when === "schedule" && (
            <div className="vm3-two">
              <TextField
                label="Date"
                type="date"
                value={moment.date}
                onChange={(date) => setMoment({ ...moment, date })}
              />
              <TextField
                label="Time"
                type="time"
                value={moment.time}
                onChange={(time) => setMoment({ ...moment, time })}
              />
            </div>
          )}
        </section>
      </div>
      <ProFooter lined>
        {told && <p role="alert">{told.text}</p>}
        {told?.signedOut && <Button onClick={onSignIn}>Sign in</Button>}
        {told && <i className="vm3-grow" />}
        <small>
          {caption.length}/{longestCaption} · {counted(boards.length, "picture")}
          {handle && ` · posting as @${handle}`}
        </small>
        {!told && <i className="vm3-grow" />}
        <Button disabled={busy} onClick={onClose}>
          Cancel
        </Button>
        <Button
          kind="primary"
          icon="plimsa"
          className={busy ? "busy" : ""}
          disabled={busy || !boards.length}
          onClick={submit}
        >
          {step?.text ?? action}
        </Button>
      </ProFooter>
    </>
  );
}
