import type { QrContent } from "./spec.ts";

const hasScheme = /^[a-z][a-z\d+.-]*:/i;

/** The text that phones read; empty while what the type can't do without is missing. */
export function qrPayload(content: QrContent): string {
  const { email = "", subject, body = "", phone = "" } = content;
  switch (content.type) {
    case "link": {
      const url = content.url?.trim() ?? "";
      return !url || hasScheme.test(url) ? url : `https://${url}`;
    }
    case "text":
      return content.text ?? "";
    case "email": {
      const address = email.trim();
      const query = new URLSearchParams({ ...(subject && { subject }), ...(body && { body }) });
      // Mail programs show a plus sign as it is.
      const asked = query.toString().replaceAll("+", "%20");
      return address && `mailto:${address}${asked && `?${asked}`}`;
    }
    case "wifi":
      return wifi(content);
    case "phone":
      return phone && `tel:${digits(phone)}`;
    case "sms":
      return phone && `SMSTO:${digits(phone)}:${body}`;
    case "contact":
      return contactCard(content);
  }
}

const digits = (phone: string): string => phone.replace(/[^\d+]/g, "");

function wifi({ ssid, password = "", security = "WPA", hidden }: QrContent): string {
  if (!ssid) return "";
  const escaped = (text: string) => text.replace(/[\\;,:"]/g, "\\$&");
  const key = security === "nopass" ? "" : `P:${escaped(password)};`;
  return `WIFI:T:${security};S:${escaped(ssid)};${key}${hidden ? "H:true;" : ""};`;
}

function contactCard({ name, org, phone, email, website }: QrContent): string {
  if (!name) return "";
  const escaped = (text: string) => text.replace(/[\\;,]/g, "\\$&").replaceAll("\n", "\\n");
  return [
    "BEGIN:VCARD",
    "VERSION:3.0",
    `FN:${escaped(name)}`,
    `N:${escaped(name)};;;;`,
    org && `ORG:${escaped(org)}`,
    phone && `TEL:${phone}`,
    email && `EMAIL:${email}`,
    website && `URL:${website}`,
    "END:VCARD",
  ]
    .filter(Boolean)
    .join("\n");
}
