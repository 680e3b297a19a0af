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
      this.#draft.style = 'flex: 1; height: 44px; padding: 8px; font: inherit';
      const send = () => {
        const Text = this.#draft.value.trim();
        this.#draft.value = '';
        if (Text) void this.#ask({ Text });
      };
      const form = element(
        'div',
        { style: 'display: flex; gap: 8px; padding: 8px' },
        this.#draft,
        element('button', { type: 'button', textContent: 'Отправить', onclick: send }),
        element('button', { type: 'button', textContent: 'Закрыть', onclick: () => this.#emit('close') }),
      );
      const list = element('ul', { style: 'flex: 1; margin: 0; padding: 8px; overflow: auto; list-style: none' });
      this.#frame = element('div', { id: 'iqchannels-widget' }, list, form);
      this.#frame.style = 'display: flex; flex-direction: column; height: 100%; background: #fff; color: #222';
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

    /** With a body the customer is in the chat, and has read everything. */
    async #ask(body) {
      try {
        const answer = await fetch(this.#address, body && { method: 'POST', body: JSON.stringify(body) });
        if (!answer.ok) return;
        const chat = await answer.json();
        for (const widget of widgets) widget.#take(chat);
        if (chat.rate) this.#emit('rating');
      } catch {
        // The next question may come through.
      }
    }

    #take({ unread, messages }) {
      if (unread !== this.#unread) this.#emit('unread', (this.#unread = unread));
      const added = messages.slice(this.#known ?? messages.length);
      this.#known = messages.length;
      for (const message of added) if (!message.mine) this.#emit('message', message);
      this.#frame?.firstChild.replaceChildren(...messages.map((message) => this.#row(message)));
    }

    #row(message) {
      const { Text, mine, file } = message;
      const row = element('li', {
        style: `margin: 8px 0; white-space: pre-line; text-align: ${mine ? 'end' : 'start'}`,
      });
      row.append(Text);
      row.oncontextmenu = (event) => {
        event.preventDefault();
        this.#emit('longtap', message);
      };
      if (file) {
        const open = () => this.#emit('file-clicked', new URL(file, server).href);
        row.append(' ', element('button', { type: 'button', textContent: 'Открыть файл', onclick: open }));
      }
      return row;
    }
  };
})();
