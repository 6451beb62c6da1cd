using Pavuro.Client.Progression;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Ranks;

/// <summary>The way to one tier: how much of it the player has behind him, and the tier's sign at its end.</summary>
public sealed class TierStretch : Component, HoverInputReceiver
{
    /// <summary>Why crystals bring nobody further.</summary>
    internal const string BuildModeText = "Progression is disabled in build mode";

    /// <inheritdoc cref="BuildModeText"/>
    internal const string BetaModeText = "Progression locked while the game is in Beta-Mode";

    /// <summary>In which a lock fades.</summary>
    const float LockSeconds = 0.4f;

    float unlocked = float.NegativeInfinity, hit = float.NegativeInfinity;

    // The template names these.

    public GamePassTier Tier { get; set; }

    public required ProgressBar Bar { get; set; }

    public required Image Filling { get; set; }

    /// <summary>Pale, behind the other: where that will end, or all of it while he tries the tier.</summary>
    public required ProgressBar EndResultProgressBar { get; set; }

    public required Image EndResultFilling { get; set; }

    /// <summary>Of a stretch that he has passed.</summary>
    public Color TierColor { get; set; }

    public required Text Count { get; set; }

    /// <summary>Where his head stands on the way.</summary>
    public required SceneObject Way { get; set; }

    public required Rect Emblem { get; set; }

    /// <summary>Of the tier's sign.</summary>
    public required HoverInputHandler Hover { get; set; }

    public required EmblemEntrance Light { get; set; }

    public required CanvasGroup Lock { get; set; }

    /// <summary>He tries the tier at the moment.</summary>
    public required SceneObject Trying { get; set; }

    /// <summary>Leads to a tier that nobody has celebrated yet.</summary>
    public required SceneObject Arrow { get; set; }

    /// <summary>Says something about this stretch for a moment.</summary>
    public required GamePassesTextBubble Bubble { get; set; }

    /// <summary>Size over the seconds since a crystal came in.</summary>
    public Curve HitEffect { get; set; } = Curve.Smooth((0, 1), (0.05f, 1.16f), (0.2f, 1));

    /// <param name="way">From 0 to 1.</param>
    /// <param name="end">So far it is about to fill.</param>
    /// <param name="leads">Crystals lead to tiers here.</param>
    public void Show(float way, float end, bool leads)
    {
        int needed = TierWay.NeededFor(Tier);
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

    /// <summary>Says so if he can try the tier.</summary>
    public bool TryOfferFreeTry()
    {
        if (!FreeTry.IsOfferedFor(Tier))
            return false;
        if (!Bubble.IsActive)
            Bubble.Activate(TM._("FREE TRY"));
        return true;
    }

    public void OnHoverEnter() => TryOfferFreeTry();

    public void OnHoverExit()
    {
    }

    /// <summary>He has come to its end.</summary>
    public void Unlock()
    {
        unlocked = Time.Now;
        Light.Object.SetActive(true);
        Light.Begin();
    }

    /// <summary>Tells all about the tier.</summary>
    public void ShowTier()
    {
        Arrow.SetActive(false);
        GamePassesShop.Open(this, Tier);
    }

    /// <summary>Says how far it is, or why it leads nowhere.</summary>
    public void Explain()
    {
        int left = TierWay.NeededFor(Tier) - TierWay.PointsToward(Tier, GamePassesManager.PlayerPlanetData?.ProgressionGamePoints ?? 0);
        if (QBGameControllerBase.IsTouristSession)
            GuestInformation.ShowAboutTiers(this);
        else if (QBGameControllerBase.GameMode == QBGameMode.Edit)
            FindAbove<IModalPopupCreator>()?.Create(
                TM._("Players collect crystals for tiers once the game is published. You can try each tier out on its page."),
                TM._(BuildModeText));
        else if (!GameTierProgressBar.IsLeading)
            FindAbove<IModalPopupCreator>()?.Create(
                TM._("Crystals lead nowhere in this game yet. Tiers that you have stay yours."), TM._(BetaModeText));
        else if (GamePassesManager.PlayerPlanetData?.GamePassTier < Tier)
            Bubble.Activate(left == 1 ? TM._("1 Crystal to go!") : TM.GetTextWithValues("{0} Crystals to go!", left));
    }

    /// <summary>A crystal has come in.</summary>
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
