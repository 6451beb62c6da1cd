namespace Pavuro.Client.Hints;

/// <summary>Closes its popup as soon as the player has used the explained controls.</summary>
public abstract class FirstTimeSystemPopup : Component
{
    /// <summary>Set by the template.</summary>
    public float FadeDuration { get; set; } = 0.4f;

    float currentFade;

    public abstract bool IsFinished { get; }

    /// <summary>Called every frame until it is finished.</summary>
    protected abstract void Watch();

    protected override void Update()
    {
        Watch();
        if (!IsFinished)
            return;
        currentFade += Time.Delta;
        if (currentFade >= FadeDuration)
            Get<FirstTimeEventPopup>()!.PopSelf(Object);
    }
}

/// <summary>Explains how to look around: by moving the mouse with the right button held.</summary>
public sealed class FirstTimeSystemPopupCamera : FirstTimeSystemPopup
{
    float mouseMoved;

    // Set by the template.

    /// <summary>In pixels.</summary>
    public float MouseMoveDistance { get; set; } = 30;

    /// <summary>Shown while the player holds the button.</summary>
    public required SceneObject ActiveImage { get; set; }

    public required SceneObject InActiveImage { get; set; }

    public override bool IsFinished => mouseMoved >= MouseMoveDistance;

    protected override void Watch()
    {
        bool isHeld = QBInputWrapper.GetBooleanControl(PavuroControls.PointerSelectAlt);
        if (isHeld)
            mouseMoved += Input.PointerMotion.Length();
        ActiveImage.SetActive(isHeld);
        InActiveImage.SetActive(!isHeld);
    }
}

/// <summary>Explains keys, and ticks off each key that was used.</summary>
public class FirstTimeSystemPopupMovement : FirstTimeSystemPopup
{
    static readonly Color deactivated = new(0.75f, 0.75f, 0.75f, 0.75f);

    /// <summary>The keys that weren't used yet. Set by the template.</summary>
    public List<ControlImage> ControlImages { get; set; } = [];

    public override bool IsFinished => ControlImages.Count == 0;

    public void SetControl(PavuroControls control)
    {
        if (ControlImages.FindLast(image => image.Key == control) is not { } used)
            return;
        used.Control!.Color = deactivated;
        used.CheckMark.SetActive(true);
        ControlImages.Remove(used);
    }

    protected virtual bool IsUsed(PavuroControls control) => QBInputWrapper.GetBooleanControlDown(control);

    protected override void Watch()
    {
        for (int i = ControlImages.Count - 1; i >= 0; i--)
            if (IsUsed(ControlImages[i].Key))
                SetControl(ControlImages[i].Key);
    }

    [Setting]
    public sealed class ControlImage
    {
        public PavuroControls Key { get; set; }

        /// <summary>Shows the key.</summary>
        public Graphic? Control { get; set; }

        public required SceneObject CheckMark { get; set; }
    }
}

/// <summary>For moving up and down. Keys count when they are released, so that players see their effect.</summary>
public sealed class FirstTimeSystemPopupMovementHeight : FirstTimeSystemPopupMovement
{
    protected override bool IsUsed(PavuroControls control) => QBInputWrapper.GetBooleanControlUp(control);
}
