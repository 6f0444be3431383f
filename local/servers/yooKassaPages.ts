const HEAD = `<!doctype html>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>Card payment</title>
<style>
  body { display: grid; gap: 12px; max-width: 380px; margin: 0 auto; padding: 32px 20px;
    font: 15px / 1.4 system-ui, sans-serif; color: #1d2330; text-align: center; }
  h1, p { margin: 0; }
  p { margin-bottom: 12px; opacity: .72; }
  button { padding: 12px; border: 0; border-radius: 22px; background: #e6e9f0; font: inherit; font-weight: 600; }
  button[name=pay] { background: #2f63d8; color: #fff; }
</style>`;

/** The page reads its own address, so nothing from outside is written into its text. */
export const WIDGET_PAGE = `${HEAD}
<h1>…</h1>
<p>Play money: nothing is charged.</p>
<button name="pay">Pay</button>
<button name="cancel">Cancel</button>
<button name="fail">Decline the card</button>
<script>
  const query = new URLSearchParams(location.search);
  const id = encodeURIComponent(query.get('payment_id'));
  const tell = (outcome) => fetch('/yookassapayments/widget/' + id, {
    method: 'POST',
    keepalive: true,
    body: JSON.stringify({ token: query.get('confirmation_token'), outcome }),
  });
  fetch('/yookassapayments/get/' + id)
    .then((answer) => answer.json())
    .then(({ payment }) => (document.querySelector('h1').textContent = payment.price + ' ₽'));

  onpagehide = () => tell('cancel');
  onclick = async ({ target }) => {
    if (!target.name) return;
    onpagehide = null;
    await tell(target.name);
    const { pathname, search } = new URL(query.get('finish_url'));
    location.assign(location.origin + pathname + search);
  };
</script>`;

export const FINISH_PAGE = `${HEAD}
<h1>That is all</h1>
<p>Close this page to return to the game.</p>`;
