namespace Pavuro.Engine;

/// <summary>Fades, freezes or lets the pointer through everything below its object.</summary>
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

    /// <summary>Off: buttons and fields below show themselves disabled and don't react.</summary>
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

    /// <summary>Off: the pointer goes through to what lies behind.</summary>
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

    /// <summary>Groups further up have no say below this one.</summary>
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
