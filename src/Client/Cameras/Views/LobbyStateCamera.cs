using Pavuro.Client.Session;

namespace Pavuro.Client.Cameras;

/// <summary>
/// Shows the avatar while the lobby covers the world. Before the game, the avatar stands on a panel of the screen in front of the sky.
/// During a pause it is shown where it is, from a fixed side.
/// </summary>
public sealed class LobbyStateCamera : AvatarCamera
{
    const float TransitionTime = 0.5f;

    // For the avatar in front of the sky. Heights and positions are relative to the screen: 0 is the middle, -1 and 1 are the edges.

    const float PortraitFieldOfView = 50;

    /// <summary>Maximum height of the avatar's top on screen, and the space reserved for the avatar relative to its size.</summary>
    const float MaxTop = 0.72f, Room = 1.08f;

    /// <summary>Fraction of the screen height just above the lower edge. Used if there is no panel to stand on.</summary>
    const float DefaultEdge = 0.01f;

    /// <summary>
    /// Minimum height in meters for which the view is composed, the height of most avatars without a hat. Smaller avatars look small.
    /// </summary>
    internal const float MinHeight = 2.1f;

    /// <summary>In meters above the avatar's feet, so that the view looks slightly up.</summary>
    const float EyeHeight = 0.3f;

    /// <summary>Rate per second at which the view adapts when the avatar's height changes.</summary>
    const float AdaptationRate = 8;

    static readonly Color minAmbient = new(0.40f, 0.42f, 0.50f), warmth = "#FFE6BF";

    static readonly Vector3 lightDirection = new(0.5f, -0.62f, 0.6f);

    readonly AvatarCameraDistTransparency avatarCameraDistTransparency = new(new(0, 1.5f, 0), 4, 1);

    float edge = DefaultEdge, shownHeight = MinHeight;

    /// <summary>Relative to the point that the camera looks past, in the camera's rotation.</summary>
    public Vector3 Offset { get; set; }

    /// <summary>Height of that point above the avatar's position.</summary>
    public float Height { get; set; } = 1;

    /// <summary>Height of the avatar, including everything it wears.</summary>
    public float AvatarHeight { get; set; }

    public override CameraType CameraType => CameraType.LobbyState;

    public override float FieldOfView => IsPortrait ? PortraitFieldOfView : base.FieldOfView;

    /// <summary>Whether the world is still hidden. That only happens in play mode, until the player enters the world.</summary>
    static bool IsPortrait => Manager.CamMaskMode != MaskMode.Default && QBGameControllerBase.GameMode == QBGameMode.Play;

    public void SetRotation(Quaternion rotation) => Transform.Rotation = rotation;

    public override void Enter(QBCameraController camController)
    {
        avatarCameraDistTransparency.Restart();
        avatarCameraDistTransparency.Update(AvatarLocal);
        // Without the world, there is no reason to start from the previous view.
        Manager.StartTransitionCam(IsPortrait ? 0 : TransitionTime, soft: false);
    }

    public override void Exit(QBCameraController camController) =>
        Manager.StartTransitionCam(TransitionTime, soft: false, entersWorld: true);

    public override void Reset() => Transform.Rotation = Quaternion.Identity;

    /// <summary>Called when the world opens. Moves the view from the portrait to the camera that shows the avatar in the world.</summary>
    public void LeadIntoWorld()
    {
        PosePortrait();
        base.UpdateCamera(null!, Manager.ProtectedTransform);
        Manager.FieldOfView = PortraitFieldOfView;
        Manager.StartTransitionCam(TransitionTime, soft: false, entersWorld: true);
    }

    public override void UpdateCamera(QBCameraController camController, ProtectedTransform targetTransform)
    {
        if (IsPortrait)
        {
            ShowPortrait();
            base.UpdateCamera(camController, targetTransform);
            return;
        }
        var look = AvatarLocal.Transform.Position + new Vector3(0, Height, 0);
        var position = look + Transform.DirectionToWorld(Offset);
        CameraCollision.Collide(out position, CameraRadius, look, position, IgnoreAvatarId);
        Transform.Position = position;
        base.UpdateCamera(camController, targetTransform);
        avatarCameraDistTransparency.Update(AvatarLocal);
    }

    /// <summary>Needs no collision check, because the world is hidden.</summary>
    void ShowPortrait()
    {
        // While other screens are open, the avatar keeps its position, from which the transition into the world starts.
        if (Manager.CamMaskMode == MaskMode.AvatarLobbyFocus)
            edge = FindEdge();
        float height = MathF.Max(MinHeight, AvatarHeight);
        shownHeight = Camera.IsScreenCovered ? height : Numbers.Lerp(shownHeight, height, 1 - MathF.Exp(-AdaptationRate * Time.Delta));

        PosePortrait();
        Manager.MainCamera.Light = FindLight();
    }

    void PosePortrait()
    {
        float feet = 2 * edge - 1, slope = MathF.Tan(PortraitFieldOfView * MathF.PI / 360);
        float distance = Room * shownHeight / ((MaxTop - feet) * slope);
        float down = MathF.Atan(EyeHeight / distance) + MathF.Atan(feet * slope);
        var rotation = Rotations.FromAngles(0, Rotations.ToAngles(AvatarLocal.Transform.Rotation).Y, 0);
        Transform.SetPose(AvatarLocal.Transform.Position + Vector3.Transform(new(0, EyeHeight, -distance), rotation),
            rotation * Rotations.FromAngles(down * (180 / MathF.PI), 0, 0));
    }

    /// <summary>A window that temporarily hides the panel doesn't move the avatar.</summary>
    float FindEdge()
    {
        if (Manager.Pedestal.OrNull() is not { } panel)
            return DefaultEdge;
        return panel.IsActiveAndEnabled ? panel.ToScreen(panel.Max).Y / Screen.Height : edge;
    }

    /// <summary>Lighting in the theme's colors, but never too dark to see the avatar's face.</summary>
    static StudioLight FindLight()
    {
        var ambient = Atmosphere.Ambient * Atmosphere.AmbientTint;
        ambient = new(MathF.Max(ambient.R, minAmbient.R), MathF.Max(ambient.G, minAmbient.G), MathF.Max(ambient.B, minAmbient.B));
        var (color, intensity) = Light.Sun is { } sun ? (sun.Color, sun.Intensity) : (warmth, 0);
        return new(ambient, Color.Lerp(color, warmth, 0.35f) * (0.55f + 0.3f * intensity), lightDirection, HasLamps: false);
    }
}
