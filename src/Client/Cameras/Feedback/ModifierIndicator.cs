using Pavuro.Client.UI;

namespace Pavuro.Client.Cameras;

/// <summary>
/// Overlays the screen with poison, fire or ice while the avatar is affected by it. Shows one at a time, in this order of priority.
/// </summary>
public sealed class ModifierIndicator : Component
{
    static readonly AvatarModifierPackageType[] types =
        [AvatarModifierPackageType.Poison, AvatarModifierPackageType.Fire, AvatarModifierPackageType.Frozen];

    OverlayWrapper[] modifierIndicators = [];
    IFollowedAvatar? avatar;

    // Set by the template.

    public AnimatedImage PoisonOverlay { get; set; }

    public AnimatedImage FireOverlay { get; set; }

    public AnimatedImage IceOverlay { get; set; }

    /// <summary>Opacity over the seconds since the effect ended. Ends with 0.</summary>
    public Curve FadeOutCurve { get; set; } = Curve.Smooth((0, 1), (0.6f, 0));

    public void Initialize(IFollowedAvatar avatar)
    {
        this.avatar = avatar;
        Enabled = true;
    }

    public void ResetIndicators()
    {
        foreach (var indicator in modifierIndicators)
            indicator.Reset();
    }

    protected override void OnCreate()
    {
        Object.SetParent(null, keepWorldPose: false);
        modifierIndicators = [new(PoisonOverlay, FadeOutCurve), new(FireOverlay, FadeOutCurve), new(IceOverlay, FadeOutCurve)];
        if (avatar is null)
            Enabled = false;
    }

    protected override void Update()
    {
        bool isShown = false;
        for (int i = 0; i < types.Length; i++)
        {
            bool isActive = !isShown && avatar?.HasModifier(types[i]) == true;
            isShown |= isActive;
            modifierIndicators[i].Update(isActive);
        }
    }

    /// <param name="Animator">Animates the image's color.</param>
    /// <param name="StreamComponent">Loads the image if it has none.</param>
    /// <param name="AlphaHandler">Fades the image.</param>
    public readonly record struct AnimatedImage(Image Image, ImageAnimator Animator, StreamingAsset? StreamComponent,
        CanvasGroup AlphaHandler);

    sealed class OverlayWrapper
    {
        readonly AnimatedImage image;
        readonly Curve fadeOutCurve;
        float fadeOutTimer;

        internal OverlayWrapper(AnimatedImage image, Curve fadeOutCurve)
        {
            (this.image, this.fadeOutCurve, fadeOutTimer) = (image, fadeOutCurve, fadeOutCurve.LastTime);
            image.AlphaHandler.Alpha = 0;
            Reset();
        }

        internal void Reset() => image.Animator.Enabled = image.Image.Enabled = false;

        internal void Update(bool isActive)
        {
            if (isActive)
            {
                image.AlphaHandler.Alpha = 1;
                fadeOutTimer = 0;
                image.StreamComponent.OrNull()?.Enabled = true;
            }
            else if (image.AlphaHandler.Alpha > 0.01f)
            {
                image.AlphaHandler.Alpha = fadeOutCurve.Evaluate(fadeOutTimer);
                fadeOutTimer += Time.Delta;
                return;
            }
            image.Animator.Enabled = image.Image.Enabled = isActive;
        }
    }
}
