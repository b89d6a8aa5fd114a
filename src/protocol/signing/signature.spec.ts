import { signature } from '#protocol/signing/signature';

/**
 * Signatures that were made by other software, so that client and demo server can't share a
 * mistake.
 */
it.each([
  ['GET', undefined, '70KlcyyEGjMLRyiR4OB286Xf/CT3JQxbZ7iN5HiV+AM=:1700000000:'],
  [
    'post',
    { b: 'ü', a: [1] },
    'uBSummzrvOHsK4gC/BEEupxurWbJHSBj/WjZAPrbQBs=:1700000000:X2pjiJnk+WXxExMGKh/6YQ==',
  ],
  [
    'PUT',
    'a "text"',
    'ZIa14sUUz9rNxgUcm3yKeol1iiRXoALq2tQEkI2PU0Q=:1700000000:9SropH7kCdCeROl8j7mBTw==',
  ],
])('signs a %s as every server checks it', (method, body, expected) => {
  const signed = signature({
    userCode: 'ana',
    secret: 'pass',
    domainID: 5,
    apiId: 'id-1',
    apiSecretKey: 'a tenant’s key',
    method,
    address: 'http://127.0.0.1/api/v1/DomainSettings/SwitchOptions?DomainID=5',
    seconds: 1_700_000_000,
    body,
  });
  expect(signed).toBe(`ana:5:id-1:${expected}`);
});
