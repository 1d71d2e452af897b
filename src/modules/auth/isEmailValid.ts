const first = "[a-zA-Z0-9\\-!#$%&'*+/=?^_{|}~]";
const local = `${first}(\\.?(${first}|\`))*`;
const domain = '[a-zA-Z0-9](-*\\.?[a-zA-Z0-9])*';
const top = '[a-zA-Z](-?[a-zA-Z0-9])+';
const form = new RegExp(`^${local}@${domain}\\.${top}$`);

/** Checks the length and the format of an email address, and the length of its parts. */
export function isEmailValid(text: string) {
  if (text.length > 254 || !form.test(text)) return false;
  const [name = '', host = ''] = text.split('@');
  return name.length <= 64 && host.split('.').every((label) => label.length <= 63);
}
