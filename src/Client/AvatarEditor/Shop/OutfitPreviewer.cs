using Pavuro.Client.Avatars;
using Pavuro.Client.World;

namespace Pavuro.Client.AvatarEditor;

/// <summary>
/// Shows a copy of an avatar with certain accessories. If there are many, they are redrawn in turn, except for those that the player is
/// looking at.
/// </summary>
public sealed class OutfitPreviewer : Previewer
{
    const LayerFlags Everything = (LayerFlags)~0;

    /// <summary>The distance from the camera to the avatar, in meters.</summary>
    const float Distance = 7;

    /// <summary>The height of an avatar without a hat, in meters.</summary>
    const float UsualHeight = 2;

    /// <summary>
    /// Accessories rotate by this number of degrees per second. Avatars swing back and forth, in degrees and radians per second.
    /// </summary>
    const float DegreesPerSecond = 40, Swing = 38, SwingSpeed = 1.1f;

    /// <summary>The interval in seconds at which particle effects are repeated.</summary>
    const float ShowSeconds = 3;

    /// <summary>Even ambient light, so that colors aren't changed.</summary>
    static readonly Color light = new(0.55f, 0.55f, 0.55f);

    static readonly Vector3 studio = new(700, 1000, 0);

    QBBodyObject? avatar;
    float turned, began, showsAgain = float.PositiveInfinity;
    bool isDrawn;

    /// <summary>Whether to show only the accessory, as large as possible. Doesn't apply to particle effects.</summary>
    public bool IsAlone { get; set; }

    /// <summary>Whether it rotates and is redrawn in every frame.</summary>
    public bool IsTurning { get; set; }

    /// <summary>Whether it is redrawn in every frame.</summary>
    public bool IsUrgent { get; set; }

    /// <summary>Shown instead of the preview until all accessories are loaded. Null to show the avatar immediately.</summary>
    public SceneObject? Wheel { get; set; }

    /// <summary>The rotation by the player, in degrees.</summary>
    public float Turned
    {
        get => turned;
        set => turned = value % 360;
    }

    /// <summary>The zoom factor.</summary>
    public float Zoom { get; set; } = 1;

    public QBBodyObject? Body => avatar;

    public Camera? Eye => Camera;

    public OutfitView View { get; set; } = OutfitView.Whole;

    protected override PreviewGroup Group => SessionState.Get<PerSession>().Group;

    /// <summary>Shows a copy of the avatar, or nothing if it is null.</summary>
    public void Show(QBBodyObject? body)
    {
        Clear();
        Picture.Enabled = false;
        if (body.OrNull() is null)
            return;
        SetStage(studio, 30);
        Camera!.Light = Camera.Light! with { Ambient = light };
        Stage!.SetActive(IsActiveAndEnabled);
        avatar = AvatarDouble.Of(body!, Stage, isBare: IsAlone && View.IsOfThings);
        Studio.Hide(avatar.Transform, Everything);
        (began, showsAgain, isDrawn) = (Time.Now, float.PositiveInfinity, false);
        Move("Idle");
    }

    /// <summary>Sets the accessories, independently of the original avatar.</summary>
    public void Wear(IEnumerable<WornAccessory> things) => avatar.OrNull()?.Accessories.Wear(things);

    /// <summary>Uses the avatar's accessories, but replaces the one in the same slot.</summary>
    public void TryOn(QBBodyObject body, WornAccessory thing) =>
        Wear([.. body.Accessories.Worn.Where(worn => worn.Slot != thing.Slot), thing]);

    public void Move(string movement) =>
        avatar.OrNull()?.BoneAnimation.StartAnimation(movement, TransformNetworkManager.DelayedTime);

    /// <summary>Plays the walking animation and all particle effects, repeatedly.</summary>
    public void ShowEffects() => showsAgain = 0;

    protected override void LateUpdate()
    {
        if (Camera.OrNull() is not { } eye)
            return;
        bool isNew = FitPicture();
        if (Wheel.OrNull() is { } wheel)
        {
            bool isThere = avatar!.Accessories.IsComplete;
            isDrawn &= isThere && !isNew;
            Picture.Enabled = isDrawn;
            wheel.SetActive(!isDrawn);
            if (!isThere)
                return;
            // Many previews become ready at the same time. Drawing them all immediately would cause a dropped frame.
            isNew = false;
        }
        if (IsTurning)
            Turned = IsAlone ? Turned + DegreesPerSecond * Time.Delta : Swing * MathF.Sin((Time.Now - began) * SwingSpeed);
        if (Time.Now > showsAgain)
        {
            showsAgain = Time.Now + ShowSeconds;
            avatar!.Accessories.OnMovement("Shake");
            avatar.Accessories.OnMovement("Walk");
            Move("Walk");
        }
        if (eye.Target.OrNull() is null || !isNew && !IsTurning && !IsUrgent && !Group.IsTurnOf(this))
            return;
        Arrange(eye);
        Studio.Draw(eye, avatar!.Transform, Everything);
        isDrawn = true;
    }

    void Arrange(Camera eye)
    {
        var place = avatar!.Transform;
        // Tall hats and wide wings need more space. Wings are closer to the camera than the avatar.
        float missing = MathF.Max(0, UsualHeight + avatar.Accessories.HatHeight - View.Middle - View.Height / 2);
        var view = View with { Middle = View.Middle + missing / 2, Height = View.Height + missing,
            Width = MathF.Max(View.Width, 1.15f * avatar.Accessories.Width) };
        place.LocalRotation = Rotations.FromAngles(0, 180 + view.Yaw + turned, 0);
        if (IsAlone && avatar.Accessories.Attached.Values.FirstOrDefault(thing => thing.IsSolid).OrNull() is { } thing)
        {
            var middle = place.ToLocal(thing.Transform.ToWorld(thing.LocalBounds.Center));
            place.LocalPosition = Vector3.Transform(-middle, place.LocalRotation);
            float size = Vectors.MaxComponent(thing.LocalBounds.Size) * 1.2f;
            view = new(0, size, size, view.Yaw, FromAbove: 2.2f);
            avatar.BoneAnimation.AvatarAnimation.Enabled = false;
        }
        float height = MathF.Max(view.Height, view.Width * eye.Target!.Height / eye.Target.Width) / Zoom;
        eye.FieldOfView = 2 * MathF.Atan(height / 2 / Distance) * (180 / MathF.PI);
        eye.Transform.LocalPosition = new(0, view.Middle + view.FromAbove, -Distance);
        eye.Transform.LookAt(studio + new Vector3(0, view.Middle, 0));
    }

    protected override void Clear()
    {
        base.Clear();
        avatar = null;
    }

    sealed class PerSession
    {
        public readonly PreviewGroup Group = new(drawnPerFrame: 1);
    }
}

/// <summary>The part of an avatar that is visible.</summary>
/// <param name="Middle">The height of the center above the avatar's feet, in meters.</param>
/// <param name="Height">The minimum visible height, in meters.</param>
/// <param name="Width">The minimum visible width, in meters.</param>
/// <param name="Yaw">The rotation of the avatar, in degrees.</param>
/// <param name="FromAbove">The height of the camera above the center, in meters.</param>
public sealed record OutfitView(float Middle, float Height, float Width, float Yaw, float FromAbove = 0.6f)
{
    public static readonly OutfitView Whole = new(1.15f, 2.75f, 1.7f, 22);

    static readonly OutfitView head = new(1.87f, 1.6f, 1.45f, 25), back = new(1.1f, 1.85f, 1.6f, 198), around = new(1.15f, 2.6f, 1.6f, 30);

    /// <summary>Whether the accessory can be shown without the avatar.</summary>
    public bool IsOfThings => this != Whole && this != around;

    /// <summary>The view of an accessory slot.</summary>
    public static OutfitView Of(AccessorySlotType slot) => slot switch
    {
        AccessorySlotType.Head => head,
        AccessorySlotType.Back => back,
        _ => around,
    };
}
