namespace Pavuro.Engine;

/// <summary>Controls the opacity of everything below its object, and whether it reacts to input or the pointer passes through.</summary>
public sealed class CanvasGroup : Component
{
    static readonly List<Control> controls = [];

    [Setting] float alpha = 1;
    [Setting] bool interactable = true, blocksPointer = true, ignoresParents;

    public float Alpha
    {
        get => alpha;
        set
        {
            if (alpha == value)
                return;
            alpha = value;
            Interface.Redraw();
        }
    }

    /// <summary>If false, buttons and fields below are disabled.</summary>
    public bool Interactable
    {
        get => interactable;
        set
        {
            if (interactable == value)
                return;
            interactable = value;
            RefreshControls();
        }
    }

    /// <summary>If false, the pointer reaches what is behind.</summary>
    public bool BlocksPointer
    {
        get => blocksPointer;
        set
        {
            if (blocksPointer == value)
                return;
            blocksPointer = value;
            Interface.Redraw();
        }
    }

    /// <summary>Whether groups further up have no effect below this one.</summary>
    public bool IgnoresParents
    {
        get => ignoresParents;
        set
        {
            ignoresParents = value;
            RefreshControls();
            Interface.Redraw();
        }
    }

    protected internal override void OnEnable()
    {
        Rect.group = this;
        RefreshControls();
        Interface.Redraw();
    }

    protected internal override void OnDisable()
    {
        Rect.group = null;
        RefreshControls();
        Interface.Redraw();
    }

    void RefreshControls()
    {
        if (Object is not { IsActive: true })
            return;
        Object.CollectBelow(controls);
        foreach (var control in controls)
            control.Refresh();
        controls.Clear();
    }
}
