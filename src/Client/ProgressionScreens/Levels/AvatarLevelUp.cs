using Pavuro.Client.Avatars;
using Pavuro.Client.Session;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>Shows to everybody above an avatar that its player has reached a new level.</summary>
public sealed class AvatarLevelUp : Component, IAvatarPart
{
    const float LocalPlayerHeight = 0.62f, LocalPlayerScale = 0.65f;

    QBPlayer? player;
    float seconds, scale = 1;

    public required ParticleSystem Particles { get; set; }

    public required Billboard LevelText { get; set; }

    /// <summary>For the local player: the text isn't hidden by walls in narrow spaces.</summary>
    public required Material OwnMaterial { get; set; }

    /// <summary>The text size by seconds.</summary>
    public Curve SizeCurve { get; set; } = Curve.Smooth((0, 0), (0.25f, 0.72f), (0.4f, 0.5f), (2.6f, 0.5f), (3, 0));

    public void Begin(QBAvatar avatar)
    {
        player = QBGameControllerBase.Game.QBPlayerContainer.GetPlayerUnsafe(avatar.OwnerActorNr);
        player?.OnLevelChanged += Show;
        LevelText.Enabled = Enabled = false;
        // For the local player, the text must not cover the crosshair or the notifications above it.
        if (player == QBGameControllerBase.LocalPlayer)
            (LevelText.Offset, LevelText.SharedMaterial, scale) = (new(0, LocalPlayerHeight), OwnMaterial, LocalPlayerScale);
    }

    protected override void Update()
    {
        seconds += Time.Delta;
        LevelText.Size = SizeCurve.Evaluate(seconds) * scale;
        LevelText.Enabled = Enabled = seconds < SizeCurve.LastTime;
    }

    protected override void OnDestroy() => player?.OnLevelChanged -= Show;

    void Show(int level)
    {
        if (!player!.IsLevelKnown)
            return;
        (seconds, LevelText.Enabled, LevelText.Size, Enabled) = (0, true, 0, true);
        LevelText.Text = TM.GetTextWithValues("LEVEL {0}", level);
        Particles.Play();
    }
}
