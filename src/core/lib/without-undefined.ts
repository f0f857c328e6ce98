/** What a host gives without a value counts as not given. */
export default function withoutUndefined<Given extends object>(record: Given): Given {
  const given = Object.entries(record).filter(([, value]) => value !== undefined);
  return Object.fromEntries(given) as Given;
}
