using Pavuro.Client.GameModes;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;

namespace Pavuro.Client.Ranks;

/// <summary>Seen over the world as long as the player has more of something.</summary>
public sealed class BoostMeter : GameMeterBase
{
    public BoostType Type { get; set; }

    /// <summary>What it does.</summary>
    public required Text Description { get; set; }

    protected override bool IsWanted => QBGameControllerBase.LocalPlayer.BoostController.IsBoostActive(Type);

    protected override void UpdateValue()
    {
        if (QBGameControllerBase.LocalPlayer.BoostController.TryGetActiveBoost(Type, out var boost))
            Description.Value = boost.Description;
    }
}

/// <summary>Holds the meters of all that the player has more of. What they stand for slides into view when there is something new.</summary>
public sealed class BoostMeters : GameMeterBase
{
    int shown;
    bool isNew;

    public required Rect Strip { get; set; }

    /// <summary>Leads the strip.</summary>
    public required SlideOnClick Slide { get; set; }

    protected override bool IsWanted => Count > 0;

    static int Count => QBGameControllerBase.LocalPlayer.BoostController.GetActiveBoosts().Count;

    protected override void UpdateValue()
    {
        if (Rect.Size != Strip.Size)
            Rect.Size = Strip.Size;
        // The strip has its new width in the next frame.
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
