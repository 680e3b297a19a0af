/** Stands in for the outside chat service's widget: what the app calls of it, on the messages that the demo bank holds. */
(() => {
  const server = document.currentScript.src;
  const containerId = 'iqchannels-widget-container';
  const widgets = new Set();

  const element = (tag, properties, ...children) => {
    const made = Object.assign(document.createElement(tag), properties);
    made.append(...children);
    return made;
  };

  const style = `
    #iqchannels-widget { display: flex; flex-direction: column; background: #fff; color: #17231b }
    #iqchannels-widget ul {
      display: flex; flex: 1; flex-direction: column; gap: 8px; margin: 0; padding: 16px; overflow: auto; list-style: none;
    }
    #iqchannels-widget li {
      align-self: start; max-width: 85%; padding: 10px 14px; border-radius: 18px 18px 18px 4px; background: #f0f3f0;
      overflow-wrap: anywhere; white-space: pre-line;
    }
    #iqchannels-widget li.mine { align-self: end; border-radius: 18px 18px 4px; background: #dff0d6 }
    #iqchannels-widget button { min-height: 44px; padding: 0; background: none; color: #2f6e21; font: inherit; font-weight: 600 }
    #iqchannels-widget li button { display: block }
    #iqchannels-widget footer {
      display: flex; flex-wrap: wrap; justify-content: space-between; padding: 12px 16px 0; border-top: 1px solid #e2e8e2;
    }
    #iqchannels-widget textarea {
      field-sizing: content; width: 100%; min-height: 64px; max-height: 40vh; padding: 10px 14px; border: 0;
      border-radius: 18px; background: #f0f3f0; font: inherit; resize: none;
    }`;
  document.head.append(element('style', { textContent: style }));

  window.IQChannelsWidget = class {
    #address;
    #handlers = {};
    #frame;
    #draft;
    #unread = 0;
    #known;

    constructor({ channel, credentials, DOMIdentifier }) {
      this.#address = new URL(`messages?${new URLSearchParams({ channel, token: credentials })}`, server);
      if (!document.getElementById(containerId)) {
        (document.getElementById(DOMIdentifier) ?? document.body).append(element('div', { id: containerId }));
      }
      widgets.add(this);
      void this.#ask();
    }

    on(event, handler) {
      (this.#handlers[event] ??= []).push(handler);
    }

    open() {
      this.#draft = element('textarea', { placeholder: 'Сообщение', ariaLabel: 'Сообщение' });
      const send = () => {
        const Text = this.#draft.value.trim();
        this.#draft.value = '';
        if (Text) void this.#ask({ Text });
      };
      const form = element(
        'footer',
        {},
        this.#draft,
        element('button', { type: 'button', textContent: 'Закрыть', onclick: () => this.#emit('close') }),
        element('button', { type: 'button', textContent: 'Отправить', onclick: send }),
      );
      const list = element('ul', {});
      this.#frame = element('div', { id: 'iqchannels-widget' }, list, form);
      document.getElementById(containerId)?.append(this.#frame);
      void this.#ask({});
    }

    appendText(text = '') {
      if (this.#draft) this.#draft.value += text;
    }

    replyMessage({ Text }) {
      this.appendText(`> ${Text}\n`);
    }

    sendRatingData(rating) {
      void this.#ask({ rating });
    }

    setIPhonePushToken(iosToken) {
      void this.#ask({ iosToken });
    }

    setAndroidPushToken(androidToken) {
      void this.#ask({ androidToken });
    }

    destroy() {
      widgets.delete(this);
      this.#frame?.remove();
      if (!widgets.size) document.getElementById(containerId)?.remove();
    }

    #emit(event, told) {
      for (const handler of this.#handlers[event] ?? []) handler(told);
    }

    /** Asks for the messages. A `body` also says that the customer is in the chat and has read everything. */
    async #ask(body) {
      try {
        const answer = await fetch(this.#address, body && { method: 'POST', body: JSON.stringify(body) });
        if (!answer.ok) return;
        const chat = await answer.json();
        for (const widget of widgets) widget.#take(chat);
        if (chat.rate) this.#emit('rating');
      } catch {
        // A failure is ignored: the next request may come through.
      }
    }

    #take({ unread, messages }) {
      if (unread !== this.#unread) this.#emit('unread', (this.#unread = unread));
      const added = messages.slice(this.#known ?? messages.length);
      this.#known = messages.length;
      for (const message of added) if (!message.mine) this.#emit('message', message);
      const list = this.#frame?.firstChild;
      list?.replaceChildren(...messages.map((message) => this.#row(message)));
      list?.scrollTo(0, list.scrollHeight);
    }

    #row(message) {
      const { Text, mine, file } = message;
      const row = element('li', { className: mine ? 'mine' : '' }, Text);
      row.oncontextmenu = (event) => {
        event.preventDefault();
        this.#emit('longtap', message);
      };
      if (file) {
        const open = () => this.#emit('file-clicked', new URL(file, server).href);
        row.append(element('button', { type: 'button', textContent: 'Открыть файл', onclick: open }));
      }
      return row;
    }
  };
})();
