using Pavuro.Client.Progression;
using Pavuro.Client.RoleScreens;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>A segment of the progress bar for one tier, with the tier's emblem at its end.</summary>
public sealed class TierProgressSegment : Component, HoverInputReceiver
{
    /// <summary>The reason why crystals don't unlock tiers.</summary>
    internal const string BuildModeText = "Progression is disabled in build mode";

    /// <inheritdoc cref="BuildModeText"/>
    internal const string BetaModeText = "Progression locked while the game is in Beta-Mode";

    /// <summary>The number of seconds in which a lock fades out.</summary>
    const float LockSeconds = 0.4f;

    float unlocked = float.NegativeInfinity, hit = float.NegativeInfinity;

    // Set by the template.

    public GamePassTier Tier { get; set; }

    public required ProgressBar Bar { get; set; }

    public required Image Filling { get; set; }

    /// <summary>
    /// A fainter bar behind the other one. Shows the target of the animation, or is full while the player is trying the tier.
    /// </summary>
    public required ProgressBar EndResultProgressBar { get; set; }

    public required Image EndResultFilling { get; set; }

    /// <summary>The color of a completed segment.</summary>
    public Color TierColor { get; set; }

    public required Text Count { get; set; }

    /// <summary>The parent of the player's head on the bar.</summary>
    public required SceneObject Way { get; set; }

    public required Rect Emblem { get; set; }

    /// <summary>Receives hover events of the tier's emblem.</summary>
    public required HoverInputHandler Hover { get; set; }

    public required EmblemEntrance Light { get; set; }

    public required CanvasGroup Lock { get; set; }

    /// <summary>Visible while the player is trying the tier.</summary>
    public required SceneObject Trying { get; set; }

    /// <summary>Points at a reached tier that hasn't been celebrated yet.</summary>
    public required SceneObject Arrow { get; set; }

    /// <summary>Briefly shows a text about this segment.</summary>
    public required GamePassesTextBubble Bubble { get; set; }

    /// <summary>The size by the seconds since a crystal arrived.</summary>
    public Curve HitEffect { get; set; } = Curve.Smooth((0, 1), (0.05f, 1.16f), (0.2f, 1));

    /// <param name="way">The visible progress, from 0 to 1.</param>
    /// <param name="end">The progress at the end of the animation.</param>
    /// <param name="leads">Whether crystals unlock tiers here.</param>
    public void Show(float way, float end, bool leads)
    {
        int needed = TierProgressSegments.NeededFor(Tier);
        Bar.Progress = way;
        Filling.Color = !leads ? Styles.GetColor(ColorStyle.Gray) : way < 1 ? Look.Accent : TierColor;
        Count.Value = leads && way < 1 ? $"{(int)MathF.Round(way * needed)} / {needed}" : "";
        bool isTried = way < 1 && GamePassesManager.PlayerPlanetData?.PreviewGamePassTier == Tier;
        if (Time.Now - unlocked > LockSeconds)
            Lock.Alpha = way < 1 && !isTried ? 1 : 0;
        Trying.SetActive(isTried);
        EndResultProgressBar.Progress = isTried ? 1 : end;
        EndResultFilling.Color = (isTried ? Look.Confirm : Look.Accent).WithAlpha(0.4f);
    }

    /// <summary>Shows a hint if the player can try the tier.</summary>
    public bool TryOfferFreeTry()
    {
        if (!TierTrial.IsOfferedFor(Tier))
            return false;
        if (!Bubble.IsActive)
            Bubble.Activate(TM._("FREE TRY"));
        return true;
    }

    public void OnHoverEnter() => TryOfferFreeTry();

    public void OnHoverExit()
    {
    }

    /// <summary>Called when the segment is complete.</summary>
    public void Unlock()
    {
        unlocked = Time.Now;
        Light.Object.SetActive(true);
        Light.Begin();
    }

    /// <summary>Opens the tier's page.</summary>
    public void ShowTier()
    {
        Arrow.SetActive(false);
        GamePassesShop.Open(this, Tier);
    }

    /// <summary>Shows how many crystals are missing, or why they don't unlock tiers.</summary>
    public void Explain()
    {
        int left = TierProgressSegments.NeededFor(Tier)
            - TierProgressSegments.PointsToward(Tier, GamePassesManager.PlayerPlanetData?.ProgressionGamePoints ?? 0);
        if (QBGameControllerBase.IsTouristSession)
            GuestInformation.ShowAboutTiers(this);
        else if (QBGameControllerBase.GameMode == QBGameMode.Edit)
            FindAbove<IModalPopupCreator>()?.Create(
                TM._("Players collect crystals for tiers once the game is published. You can try each tier out on its page."),
                TM._(BuildModeText));
        else if (!GameTierProgressBar.IsLeading)
            FindAbove<IModalPopupCreator>()?.Create(
                TM._("Crystals don't unlock tiers in this game yet. You keep the tiers you have."), TM._(BetaModeText));
        else if (GamePassesManager.PlayerPlanetData?.GamePassTier < Tier)
            Bubble.Activate(left == 1 ? TM._("1 Crystal to go!") : TM.GetTextWithValues("{0} Crystals to go!", left));
    }

    /// <summary>Called when a crystal has arrived.</summary>
    public void Hit() => hit = Time.Now;

    protected override void OnCreate() => Hover.SubscribeToHoverInput(this);

    protected override void Update()
    {
        if (Time.Now - unlocked is var fading and < 1)
            Lock.Alpha = MathF.Max(0, 1 - fading / LockSeconds);
        if (Time.Now - hit is var pulsing and < 1)
            Emblem.Transform.LocalScale = new(new Vector2(HitEffect.Evaluate(pulsing)), 1);
    }

    protected override void OnDisable() => Light.Object.SetActive(false);
}
