/**
 * GOST R 34.11-2012. Input and digest are read as numbers: the first byte is the highest, as RFC 6986 prints them.
 * Most libraries work on the bytes in the opposite order.
 */
export function streebogDigest(input: Uint8Array, size: 256 | 512): Uint8Array {
  let hash = split(size === 512 ? 0n : BigInt(`0x${'01'.repeat(64)}`));
  let bits = 0n;
  let sum = 0n;
  let end = input.length;
  for (; end >= 64; end -= 64) {
    const block = join(input.subarray(end - 64, end));
    hash = compress(hash, split(bits), split(block));
    bits += 512n;
    sum += block;
  }
  const last = join([1, ...input.subarray(0, end)]);
  hash = compress(hash, split(bits), split(last));
  hash = compress(hash, split(0n), split(bits + BigInt(end * 8)));
  hash = compress(hash, split(0n), split(sum + last));
  return Uint8Array.from({ length: size / 8 }, (_, at) => byte(hash[at >> 3] ?? 0n, at & 7));
}

/** 512 bits as eight words, the highest first. */
type Block = readonly bigint[];

const split = (number: bigint): Block =>
  Array.from({ length: 8 }, (_, at) => BigInt.asUintN(64, number >> BigInt(64 * (7 - at))));

const join = (bytes: Iterable<number>): bigint =>
  BigInt(`0x${Array.from(bytes, (one) => one.toString(16).padStart(2, '0')).join('')}`);

const byte = (word: bigint, at: number): number => Number((word >> BigInt(56 - 8 * at)) & 0xffn);

const xor = (a: Block, b: Block): Block => a.map((word, at) => word ^ (b[at] ?? 0n));

function compress(hash: Block, bits: Block, block: Block): Block {
  let key = mix(xor(hash, bits));
  let state = block;
  for (let round = 0; round < 12; round++) {
    state = mix(xor(state, key));
    key = mix(xor(key, roundKeys.slice(round * 8, round * 8 + 8)));
  }
  return xor(xor(xor(state, key), hash), block);
}

/** Substitutes the bytes, swaps rows and columns, multiplies by the matrix: all three looked up byte by byte. */
function mix(block: Block): Block {
  return block.map((_, row) =>
    block.reduce((sum, word, column) => sum ^ (products[column]?.[byte(word, row)] ?? 0n), 0n),
  );
}

const words = (hex: string): bigint[] => (hex.match(/[\da-f]{16}/g) ?? []).map((word) => BigInt(`0x${word}`));

const substitution = (
  `
  fceedd11cf6e3116fbc4fada23c5044de977f0db932e99ba1736f1bb14cd5fc1
  f918655ae25cef21811c3c428b018e4f058402aee36a8fa0060bed987fd4d31f
  eb342c51eac848abf22a68a2fd3aceccb5700e56080c7612bf7213479cb75d87
  15a19629107b9ac7f391786f9d9eb2b13275193dff358a7e6d54c680c3bd0d57
  dff524a93ea843c9d779d6f67c22b903e00fecde7a94b0bcdce828504e330a4a
  a79760731e0062441ab83882649f2641ad454692275e552f8ca3a57d69d5953b
  0758b34086ac1df730376be488d9e789e11b83494c3ff8fe8d53aa90cad88561
  207167a42d2b095bcb9b25d0bee56c5259a674d2e6f4b4c0d166afc2394b63b6
  `.match(/[\da-f]{2}/g) ?? []
).map((one) => parseInt(one, 16));

const matrix = words(`
  8e20faa72ba0b47047107ddd9b505a38ad08b0e0c3282d1cd8045870ef14980e
  6c022c38f90a4c073601161cf205268d1b8e0b0e798c13c883478b07b2468764
  a011d380818e8f405086e740ce47c9202843fd2067adea1014aff010bdd87508
  0ad97808d06cb40405e23c0468365a028c711e02341b2d0146b60f011a83988e
  90dab52a387ae76f486dd4151c3dfdb924b86a840e90f0d2125c354207487869
  092e94218d243cba8a174a9ec8121e5d4585254f64090fa0accc9ca9328a8950
  9d4df05d5f661451c0a878a0a1330aa660543c50de970553302a1e286fc58ca7
  18150f14b9ec46dd0c84890ad27623e00642ca05693b9f700321658cba93c138
  86275df09ce8aaa8439da0784e745554afc0503c273aa42ad960281e9d1d5215
  e230140fc080298471180a8960409a42b60c05ca30204d215b068c651810a89e
  456c34887a3805b9ac361a443d1c8cd2561b0d22900e46692b838811480723ba
  9bcf4486248d9f5dc3e9224312c8c1a0effa11af0964ee50f97d86d98a327728
  e4fa2054a80b329c727d102a548b194e39b008152acb82279258048415eb419d
  492c024284fbaec0aa16012142f35760550b8e9e21f7a530a48b474f9ef5dc18
  70a6a56e2440598e3853dc371220a2471ca76e95091051ad0edd37c48a08a6d8
  07e095624504536c8d70c431ac02a736c83862965601dd1b641c314b2b8ee083
`);

const roundKeys = words(`
  b1085bda1ecadae9ebcb2f81c0657c1f2f6a76432e45d016714eb88d7585c4fc4b7ce09192676901a2422a08a460d31505767436cc744d23dd806559f2a64507
  6fa3b58aa99d2f1a4fe39d460f70b5d7f3feea720a232b9861d55e0f16b501319ab5176b12d699585cb561c2db0aa7ca55dda21bd7cbcd56e679047021b19bb7
  f574dcac2bce2fc70a39fc286a3d843506f15e5f529c1f8bf2ea7514b1297b7bd3e20fe490359eb1c1c93a376062db09c2b6f443867adb31991e96f50aba0ab2
  ef1fdfb3e81566d2f948e1a05d71e4dd488e857e335c3c7d9d721cad685e353fa9d72c82ed03d675d8b71333935203be3453eaa193e837f1220cbebc84e3d12e
  4bea6bacad4747999a3f410c6ca923637f151c1f1686104a359e35d7800fffbdbfcd1747253af5a3dfff00b723271a167a56a27ea9ea63f5601758fd7c6cfe57
  ae4faeae1d3ad3d96fa4c33b7a3039c02d66c4f95142a46c187f9ab49af08ec6cffaa6b71c9ab7b40af21f66c2bec6b6bf71c57236904f35fa68407a46647d6e
  f4c70e16eeaac5ec51ac86febf240954399ec6c7e6bf87c9d3473e33197a93c90992abc52d822c3706476983284a05043517454ca23c4af38886564d3a14d493
  9b1f5b424d93c9a703e7aa020c6e41414eb7f8719c36de1e89b4443b4ddbc49af4892bcb929b069069d18d2bd1a5c42f36acc2355951a8d9a47f0dd4bf02e71e
  378f5a541631229b944c9ad8ec165fde3a7d3a1b258942243cd955b7e00d0984800a440bdbb2ceb17b2b8a9aa6079c540e38dc92cb1f2a607261445183235adb
  abbedea680056f52382ae548b2e4f3f38941e71cff8a78db1fffe18a1b3361039fe76702af69334b7a1e6c303b7652f43698fad1153bb6c374b4c7fb98459ced
  7bcd9ed0efc889fb3002c6cd635afe94d8fa6bbbebab076120018021148466798a1d71efea48b9caefbacd1d7d476e98dea2594ac06fd85d6bcaa4cd81f32d1b
  378ee767f11631bad21380b00449b17acda43c32bcdf1d77f82012d430219f9b5d80ef9d1891cc86e71da4aa88e12852faf417d5d9b21b9948bc924af11bd720
`);

/** What a byte in each of the eight columns adds to its row. */
const products = Array.from({ length: 8 }, (_, column) =>
  substitution.map((value) =>
    matrix.slice(column * 8, column * 8 + 8).reduce((sum, word, bit) => (value & (0x80 >> bit) ? sum ^ word : sum), 0n),
  ),
);
