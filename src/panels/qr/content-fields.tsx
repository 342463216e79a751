/*
 * Shows a button for each kind of content and, below, the fields that the chosen kind needs. One
 * table describes the kinds, so buttons and fields are both made from it. The component keeps no
 * state: each edit is merged into the content it was given and handed to the caller, who must pass
 * the result back in.
 */
import type { QrContent } from "../../design/qr/spec.ts";
import { type IconName, SegmentedControl, TextField } from "../../kit/index.ts";
import { OneOf } from "../large-tool/large-tool.tsx";

type Type = QrContent["type"];
/**
 * The keys whose values are typed as text. The three left out are not text fields; the kind and
 * the security have controls of their own.
 */
type Words = Exclude<keyof QrContent, "type" | "security" | "hidden">;

/**
 * One text field of a kind: which key of the content it edits and how it looks.
 */
interface Field {
  readonly field: Words;
  readonly label: string;
  readonly placeholder?: string;
  /** Of a field for more than one */
  readonly lines?: number;
  readonly input?: "email" | "url";
}

/**
 * Shared by several kinds, all of which edit the same key, so a number typed for a call is there
 * for a text message and a contact card too.
 */
const phone: Field = { field: "phone", label: "Phone" };
const email: Field = { field: "email", label: "Email", placeholder: "you@example.com", input: "email" };

/**
 * Buttons and fields appear in the order written here. The record covers each kind, so a new one
 * in the spec doesn't compile until it has an entry.
 */
const types: Readonly<
  Record<Type, { readonly label: string; readonly icon: IconName; readonly fields: readonly Field[] }>
> = {
  link: {
    label: "Link",
    icon: "link",
    fields: [{ field: "url", label: "Link", placeholder: "yourbook.example/preorder" }],
  },
  text: {
    label: "Text",
    icon: "type",
    fields: [{ field: "text", label: "Text", lines: 3, placeholder: "A secret message, a quote, a clue…" }],
  },
  email: {
    label: "Email",
    icon: "mail",
    fields: [email, { field: "subject", label: "Subject" }, { field: "body", label: "Message", lines: 2 }],
  },
  wifi: {
    label: "Wi-Fi",
    icon: "wifi",
    fields: [
      { field: "ssid", label: "Network name" },
      { field: "password", label: "Password" },
    ],
  },
  phone: { label: "Call", icon: "call", fields: [phone] },
  sms: { label: "Text message", icon: "bubble", fields: [phone, { field: "body", label: "Message" }] },
  contact: {
    label: "Contact card",
    icon: "contact",
    // Without a name there is no card, so it comes first.
    fields: [
      { field: "name", label: "Name", placeholder: "Your pen name" },
      { field: "org", label: "Publisher or studio" },
      phone,
      email,
      { field: "website", label: "Website" },
    ],
  },
};

/**
 * The values go into the content as they are; only the labels are for reading. While none has been
 * chosen, the control shows WPA.
 */
const security = [
  { value: "WPA", label: "WPA/WPA2" },
  { value: "WEP", label: "WEP" },
  { value: "nopass", label: "Open" },
] as const;

interface ContentFieldsProps {
  readonly content: QrContent;
  readonly onChange: (content: QrContent) => void;
}

/** What the code opens, and what that needs to know */
export function ContentFields({ content, onChange }: ContentFieldsProps) {
  // Keys that aren't in the patch are kept, also when the kind changes: a link typed before a
  // switch to text is still there after switching back.
  const set = (patch: Partial<QrContent>) => onChange({ ...content, ...patch });
  return (
    <>
      {Object.entries(types).map(([type, { label, icon }]) => (
        <OneOf
          key={type}
          icon={icon}
          label={label}
          active={type === content.type}
          onClick={() => set({ type: type as Type })}
        />
      ))}
      <div className="fields" key={content.type}>
        {types[content.type].fields.map(({ field, label, lines, placeholder, input }, place) => {
          // An unset key becomes an empty text, which keeps the input controlled from the start.
          // Only the first field gets the focus mark; undefined leaves the attribute out for the
          // others. The surrounding element is keyed by the kind, so a change of kind mounts its
          // fields anew.
          const shared = {
            placeholder,
            value: content[field] ?? "",
            "data-focus": place === 0 || undefined,
          };
          // A field with a number of lines becomes a text area of that height, any other a
          // single-line input.
          return lines ? (
            <label key={field} className="vm3-field lines">
              <span>{label}</span>
              <textarea
                {...shared}
                aria-label={label}
                rows={lines}
                onChange={(event) => set({ [field]: event.currentTarget.value })}
              />
            </label>
          ) : (
            <TextField
              key={field}
              {...shared}
              showLabel
              label={label}
              type={input ?? "text"}
              onChange={(text) => set({ [field]: text })}
            />
          );
        })}
        {content.type === "wifi" && (
          <SegmentedControl
            label="Security"
            value={content.security ?? "WPA"}
            options={security}
            onChange={(value) => set({ security: value })}
          />
        )}
      </div>
    </>
  );
}
