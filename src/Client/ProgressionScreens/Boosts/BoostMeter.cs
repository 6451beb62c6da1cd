using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>Shown over the world while a boost is active.</summary>
public sealed class BoostMeter : GameMeterBase
{
    /// <summary>In seconds. Limits how often the game's settings are read, because the meter is updated every frame.</summary>
    const float Interval = 0.5f;

    float readAt = float.NegativeInfinity;

    public BoostType Type { get; set; }

    /// <summary>The effect of the boost.</summary>
    public required Text Description { get; set; }

    protected override bool IsWanted => QBGameControllerBase.LocalPlayer.BoostController.IsBoostActive(Type);

    protected override void UpdateValue()
    {
        if (Time.Now < readAt + Interval || !QBGameControllerBase.LocalPlayer.BoostController.TryGetActiveBoost(Type, out var boost))
            return;
        readAt = Time.Now;
        Description.Value = boost.Description;
    }
}

/// <summary>The meters of all active boosts. They briefly slide into view when there is a new one.</summary>
public sealed class BoostMeters : GameMeterBase
{
    int shown;
    bool isNew;

    public required Rect Strip { get; set; }

    /// <summary>Moves the strip.</summary>
    public required SlideOnClick Slide { get; set; }

    protected override bool IsWanted => Count > 0;

    static int Count => QBGameControllerBase.LocalPlayer.BoostController.GetActiveBoosts().Count;

    protected override void UpdateValue()
    {
        if (Rect.Size != Strip.Size)
            Rect.Size = Strip.Size;
        // The strip gets its new width in the next frame.
        if (shown != Count)
        {
            (isNew, shown) = (Count > shown, Count);
            return;
        }
        Slide.SetNewStartPosition(new(Strip.Width, 0));
        if (isNew)
            ExecuteEffects();
        isNew = false;
    }

    protected override void OnDisable() => shown = 0;
}
