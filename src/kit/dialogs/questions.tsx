/*
 * Turns a question into a promise that settles when the user answers. Calls put an entry into one
 * module-wide store, `Questions` draws a dialog for each entry, and the dialog's `reply` takes the
 * entry out again and resolves the promise with a value or null. Without a mounted `Questions`,
 * entries wait in the store and their promises stay pending.
 */
import { useState, useSyncExternalStore } from "react";
import { createStore } from "../../base/store.ts";
import { Button } from "../commands/button.tsx";
import { TextField } from "../fields/text-field.tsx";
import { Modal } from "./modal.tsx";
import "./questions.css";

export interface Answer<Value extends string> {
  readonly value: Value;
  readonly label: string;
  /** `danger` stands apart at the left when there are three answers. */
  readonly kind?: "primary" | "danger" | "plain";
}

interface Question<Value extends string> {
  readonly title: string;
  readonly text?: string;
  /** What it is about: a file, a page */
  readonly eyebrow?: string;
  /**
   * The values also serve as React keys of the buttons, so they must differ within one question.
   */
  readonly answers: readonly Answer<Value>[];
}

interface Prompt {
  readonly title: string;
  readonly text?: string;
  readonly eyebrow?: string;
  readonly label: string;
  readonly value?: string;
  readonly placeholder?: string;
  /** The button that takes the text: "Rename" */
  readonly action: string;
}

/**
 * The two shapes are told apart by whether the key `question` is present, so a prompt must not
 * carry one.
 */
type Asked = { readonly id: number } & (
  | { readonly question: Question<string>; readonly reply: (value: string | null) => void }
  | { readonly prompt: Prompt; readonly reply: (value: string | null) => void }
);

const asked = createStore<readonly Asked[]>([]);
/**
 * Numbers are never reused, so as React keys they keep one prompt's typed text from passing to the
 * next.
 */
let count = 0;

/** One question, answered by one of its buttons; Escape, Cancel and the cross give null. */
export function ask<Value extends string>(question: Question<Value>): Promise<Value | null> {
  // The cast holds because the dialog replies only with the value of one of the given answers or
  // with null.
  return show((reply) => ({ id: count++, question, reply })) as Promise<Value | null>;
}

interface Confirmation {
  readonly title: string;
  readonly text?: string;
  readonly eyebrow?: string;
  /** What the button does: "Delete", "Replace" */
  readonly action: string;
  /** The action loses something: Cancel then has the focus. */
  readonly danger?: boolean;
}

export async function confirmAction({ action, danger, ...question }: Confirmation): Promise<boolean> {
  const kind = danger ? "danger" : "primary";
  // Cancelling gives null, which isn't "yes", so it counts as false.
  return (await ask({ ...question, answers: [{ value: "yes", label: action, kind }] })) === "yes";
}

/** A line of text, trimmed, or null when it is cancelled or empty. */
export function askForText(prompt: Prompt): Promise<string | null> {
  return show((reply) => ({ id: count++, prompt, reply }));
}

function show(make: (reply: (value: string | null) => void) => Asked): Promise<string | null> {
  return new Promise((resolve) => {
    // `entry` is named inside its own maker; that works because `reply` runs only later, from the
    // dialog. A second reply changes nothing: the entry is gone and the promise is settled.
    const entry = make((value) => {
      asked.set((old) => old.filter((other) => other !== entry));
      resolve(value);
    });
    // Added at the end, so a question asked while another is open joins it and neither replaces
    // it.
    asked.set((old) => [...old, entry]);
  });
}

/** The place where questions appear: once in the page, inside its root. */
export function Questions() {
  const open = useSyncExternalStore(asked.subscribe, asked.get);
  return open.map((entry) =>
    "question" in entry ? (
      <QuestionDialog key={entry.id} question={entry.question} reply={entry.reply} />
    ) : (
      <PromptDialog key={entry.id} prompt={entry.prompt} reply={entry.reply} />
    ),
  );
}

interface QuestionDialogProps {
  readonly question: Question<string>;
  readonly reply: (value: string | null) => void;
}

export function QuestionDialog({ question, reply }: QuestionDialogProps) {
  const { title, text, eyebrow, answers } = question;
  // A lone dangerous answer stays at the right beside Cancel. With "danger" and "primary" given,
  // the first goes left and the second stays in `main`.
  const apart = answers.length > 1 ? answers.filter((answer) => answer.kind === "danger") : [];
  const main = answers.filter((answer) => !apart.includes(answer));
  // The first primary answer gets the focus. Without one, as in a dangerous confirmation, Cancel
  // gets it, so Enter pressed at once loses nothing.
  const chosen = main.find((answer) => answer.kind === "primary");
  const button = (answer: Answer<string>) => (
    <Button
      key={answer.value}
      kind={answer.kind ?? "plain"}
      data-focus={answer === chosen ? true : undefined}
      onClick={() => reply(answer.value)}
    >
      {answer.label}
    </Button>
  );
  return (
    <Modal title={title} eyebrow={eyebrow} onClose={() => reply(null)} className="vm3-question">
      {text && <p>{text}</p>}
      <footer>
        {apart.map(button)}
        <span />
        <Button data-focus={chosen ? undefined : true} onClick={() => reply(null)}>
          Cancel
        </Button>
        {main.map(button)}
      </footer>
    </Modal>
  );
}

function PromptDialog({ prompt, reply }: { prompt: Prompt; reply: (value: string | null) => void }) {
  const { title, text, eyebrow, label, placeholder, action } = prompt;
  // The prompt's value is only the start: later changes to it wouldn't reach the field.
  const [value, setValue] = useState(prompt.value ?? "");
  const given = value.trim();
  return (
    <Modal title={title} eyebrow={eyebrow} onClose={() => reply(null)} className="vm3-question">
      {text && <p>{text}</p>}
      <form
        onSubmit={(event) => {
          // Otherwise the browser would submit the form itself and load a page anew.
          event.preventDefault();
          // Blank text sends no reply and the dialog stays open; "  a " is answered as "a".
          if (given) reply(given);
        }}
      >
        <TextField
          label={label}
          value={value}
          placeholder={placeholder}
          data-focus
          onFocus={(event) => event.currentTarget.select()}
          onChange={setValue}
        />
        <footer>
          <span />
          <Button onClick={() => reply(null)}>Cancel</Button>
          <Button kind="primary" submit disabled={!given}>
            {action}
          </Button>
        </footer>
      </form>
    </Modal>
  );
}
