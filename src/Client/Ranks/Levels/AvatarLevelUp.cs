using Pavuro.Client.Avatar;
using Pavuro.Client.Session;

namespace Pavuro.Client.Ranks;

/// <summary>Everybody sees over an avatar that its player has reached a level.</summary>
public sealed class AvatarLevelUp : Component, IAvatarPart
{
    const float OwnHeight = 0.62f, OwnShare = 0.65f;

    QBPlayer? player;
    float seconds, share = 1;

    public required ParticleSystem Particles { get; set; }

    public required Placard LevelText { get; set; }

    /// <summary>For the player's own: the walls of a narrow way cut nothing off.</summary>
    public required Material OwnMaterial { get; set; }

    /// <summary>Of the letters, over the seconds.</summary>
    public Curve SizeCurve { get; set; } = Curve.Smooth((0, 0), (0.25f, 0.72f), (0.4f, 0.5f), (2.6f, 0.5f), (3, 0));

    public void Begin(QBAvatar avatar)
    {
        player = QBGameControllerBase.Game.QBPlayerContainer.GetPlayerUnsafe(avatar.OwnerActorNr);
        player?.OnLevelChanged += Show;
        LevelText.Enabled = Enabled = false;
        // He himself has to see where he aims, and the news above that.
        if (player == QBGameControllerBase.LocalPlayer)
            (LevelText.Offset, LevelText.SharedMaterial, share) = (new(0, OwnHeight), OwnMaterial, OwnShare);
    }

    protected override void Update()
    {
        seconds += Time.Delta;
        LevelText.Size = SizeCurve.Evaluate(seconds) * share;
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
