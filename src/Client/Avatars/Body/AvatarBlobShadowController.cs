using Pavuro.Client.Physics;

namespace Pavuro.Client.Avatars;

/// <summary>
/// A round shadow under the body, used when there is no shadow from the sun. It lies on the ground below and fades with the height of the
/// body.
/// </summary>
public sealed class AvatarBlobShadowController : Component
{
    /// <summary>Distances in meters from the feet: up to where the search for ground starts, and down to where the shadow ends.</summary>
    const float Above = 0.5f, Reach = 5;

    /// <summary>Distance from the ground, so that the shadow is drawn on top of it.</summary>
    const float Thickness = 0.02f;

    bool isAsked;

    /// <summary>A part of the body, so that it has the same scale.</summary>
    public required MeshRenderer BlobProjector { get; set; }

    public void OnQualityLevelChanged(int level)
    {
        if (level is QBQualitySettings.QualitySD or QBQualitySettings.QualitySDAndroid)
            isAsked = true;
        else if (level == QBQualitySettings.QualityHD)
            isAsked = BlobProjector.Enabled = false;
    }

    protected override void OnCreate() => QBQualitySettings.onQualityLevelChanged += OnQualityLevelChanged;

    protected override void OnEnable() => OnQualityLevelChanged(QBQualitySettings.CurrentLevel);

    protected override void OnDisable() => BlobProjector.Enabled = false;

    protected override void OnDestroy() => QBQualitySettings.onQualityLevelChanged -= OnQualityLevelChanged;

    protected override void LateUpdate()
    {
        if (!isAsked)
            return;
        var feet = Transform.Position;
        bool hasGround = CollisionDetection.QBHit(new(feet + new Vector3(0, Above, 0), -Vector3.UnitY), out var ground, Above + Reach, null,
            (int)LayerFlags.Default);
        BlobProjector.Enabled = hasGround;
        if (!hasGround)
            return;
        BlobProjector.Transform.SetPose(ground.Point + ground.Normal * Thickness, Rotations.FromTo(Vector3.UnitY, ground.Normal));
        BlobProjector.Material.Color = Color.Black.WithAlpha(0.45f * (1 - Math.Clamp((feet.Y - ground.Point.Y) / Reach, 0, 1)));
    }
}
