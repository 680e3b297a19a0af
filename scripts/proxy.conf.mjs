const target = `http://127.0.0.1:${process.env.BANK_PORT ?? 4300}`;

export default Object.fromEntries(['/api', '/cms', '/demo', '/widget'].map((path) => [path, { target }]));
