/*
 * Plays an opacity pulse on an overlay by enabling itself on healing, following the curve each
 * update and disabling itself at the curve's end.
 */
using Pavuro.Client.Session;

namespace Pavuro.Client.Cameras;

/// <summary>Shows that the local player's avatar is being healed.</summary>
public sealed class HealingIndicator : Component
{
    float timer;

    public required Image HealthOverlay { get; set; }

    /// <summary>Opacity over seconds.</summary>
    public Curve Curve { get; set; } = Curve.Smooth((0, 0), (0.2f, 1), (0.8f, 0));

    public void ShowHealing(float amount, QBPlayer? dealer, PlayerKilledByType cause)
    {
        // Negative amounts are healing; more healing during a pulse neither restarts nor extends
        // it, since the timer runs on.
        if (amount < 0)
            Enabled = true;
    }

    protected override void OnCreate()
    {
        Object.SetParent(null, keepWorldPose: false);
        Show(0);
        Enabled = false;
    }

    protected override void Update()
    {
        timer += Time.Delta;
        Show(Curve.Evaluate(timer));
        if (timer < Curve.LastTime)
            return;
        // Enabling doesn't rewind the timer, so without this the next pulse would start at the
        // curve's end.
        timer = 0;
        Enabled = false;
    }

    void Show(float alpha) => HealthOverlay.Color = HealthOverlay.Color.WithAlpha(alpha);
}
