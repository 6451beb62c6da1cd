using Pavuro.Client.Session;

namespace Pavuro.Client.Cameras;

/// <summary>
/// Shows the avatar while the lobby lies over the world. Before he plays, he stands on a panel of the screen, alone before the sky; who
/// only pauses is seen where he is, from a fixed side.
/// </summary>
public sealed class LobbyStateCamera : AvatarCamera
{
    const float TransitionTime = 0.5f;

    // Alone before the sky. Heights and places are counted from the middle of the picture to its edges, -1 to 1.

    const float PortraitFieldOfView = 50;

    /// <summary>Where the top of his head is seen at most, and how much larger than he is the room for him.</summary>
    const float HighestPlace = 0.72f, Room = 1.08f;

    /// <summary>Of the lower edge of the screen, just over it: where there is no panel to stand on.</summary>
    const float LowestEdge = 0.01f;

    /// <summary>Metres, as tall as most are without a hat. Somebody small is seen to be small.</summary>
    internal const float LeastHeight = 2.1f;

    /// <summary>Metres over his feet: one looks up to him a little.</summary>
    const float EyeHeight = 0.3f;

    /// <summary>How fast the view gives room to what he puts on, in parts of the way a second.</summary>
    const float Pace = 8;

    static readonly Color leastAmbient = new(0.40f, 0.42f, 0.50f), warmth = "#FFE6BF";

    static readonly Vector3 lightDirection = new(0.5f, -0.62f, 0.6f);

    readonly AvatarCameraDistTransparency avatarCameraDistTransparency = new(new(0, 1.5f, 0), 4, 1);

    float edge = LowestEdge, shownHeight = LeastHeight;

    /// <summary>From the point it looks past, in its own rotation.</summary>
    public Vector3 Offset { get; set; }

    /// <summary>Of that point above the avatar's position.</summary>
    public float Height { get; set; } = 1;

    /// <summary>Of the avatar, with all that he wears.</summary>
    public float AvatarHeight { get; set; }

    public override CameraType CameraType => CameraType.LobbyState;

    public override float FieldOfView => IsPortrait ? PortraitFieldOfView : base.FieldOfView;

    /// <summary>In all of play, but not while building, the world is out of sight until he goes there.</summary>
    static bool IsPortrait => Manager.CamMaskMode != MaskMode.Default && QBGameControllerBase.GameMode == QBGameMode.Play;

    public void SetRotation(Quaternion rotation) => Transform.Rotation = rotation;

    public override void Enter(QBCameraController camController)
    {
        avatarCameraDistTransparency.Restart();
        avatarCameraDistTransparency.Update(AvatarLocal);
        // Without the world there is no way to be seen from where the view was.
        Manager.StartTransitionCam(IsPortrait ? 0 : TransitionTime, soft: false);
    }

    public override void Exit(QBCameraController camController) => Manager.StartTransitionCam(TransitionTime, soft: false);

    public override void Reset() => Transform.Rotation = Quaternion.Identity;

    /// <summary>The world opens: from where he was seen alone, the view glides to the camera that shows him in it.</summary>
    public void LeadIntoWorld()
    {
        PosePortrait();
        base.UpdateCamera(null!, Manager.ProtectedTransform);
        Manager.FieldOfView = PortraitFieldOfView;
        Manager.StartTransitionCam(TransitionTime, soft: false);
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

    /// <summary>No wall is in the way: none is seen.</summary>
    void ShowPortrait()
    {
        // Behind other screens he keeps his place, from where he goes into the world.
        if (Manager.CamMaskMode == MaskMode.AvatarLobbyFocus)
            edge = FindEdge();
        float height = MathF.Max(LeastHeight, AvatarHeight);
        shownHeight = Camera.AreCovered ? height : Numbers.Lerp(shownHeight, height, 1 - MathF.Exp(-Pace * Time.Delta));

        PosePortrait();
        Manager.MainCamera.Light = FindLight();
    }

    void PosePortrait()
    {
        float feet = 2 * edge - 1, slope = MathF.Tan(PortraitFieldOfView * MathF.PI / 360);
        float distance = Room * shownHeight / ((HighestPlace - feet) * slope);
        float down = MathF.Atan(EyeHeight / distance) + MathF.Atan(feet * slope);
        var rotation = Rotations.FromAngles(0, Rotations.ToAngles(AvatarLocal.Transform.Rotation).Y, 0);
        Transform.SetPose(AvatarLocal.Transform.Position + Vector3.Transform(new(0, EyeHeight, -distance), rotation),
            rotation * Rotations.FromAngles(down * (180 / MathF.PI), 0, 0));
    }

    /// <summary>A window that hides the panel for a while leaves him where he is.</summary>
    float FindEdge()
    {
        if (Manager.Pedestal.OrNone() is not { } panel)
            return LowestEdge;
        return panel.IsActiveAndEnabled ? panel.ToScreen(panel.Max).Y / Screen.Height : edge;
    }

    /// <summary>Of the theme's colours, but his face is never in the dark.</summary>
    static StudioLight FindLight()
    {
        var ambient = Atmosphere.Ambient * Atmosphere.AmbientTint;
        ambient = new(MathF.Max(ambient.R, leastAmbient.R), MathF.Max(ambient.G, leastAmbient.G), MathF.Max(ambient.B, leastAmbient.B));
        var (color, intensity) = Light.Sun is { } sun ? (sun.Color, sun.Intensity) : (warmth, 0);
        return new(ambient, Color.Lerp(color, warmth, 0.35f) * (0.55f + 0.3f * intensity), lightDirection, HasLamps: false);
    }
}
