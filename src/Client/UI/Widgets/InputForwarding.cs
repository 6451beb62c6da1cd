/*
 * Components on one object pass its pointer events on to code elsewhere, which registers as a
 * receiver or callback, or switch other objects on and off themselves. The two handlers with lists
 * call their receivers in the order of registration, without the event's data. A receiver must not
 * add or remove receivers of the same handler during such a call, because changing a list inside
 * its ForEach throws an exception.
 */
namespace Pavuro.Client.UI;

// These forward pointer events to code on other objects.

public interface IDragInputReciever
{
    void OnBeginDrag();

    void OnEndDrag();

    void OnDrag();
}

public sealed class DragInputHandler : Component, IBeginDrag, IDrag, IEndDrag
{
    readonly List<IDragInputReciever> receivers = [];

    /// <summary>
    /// A receiver that is added twice is called twice, and each removal takes away only one entry.
    /// </summary>
    public void AddInputReciever(IDragInputReciever receiver) => receivers.Add(receiver);

    public void RemoveInputReciever(IDragInputReciever receiver) => receivers.Remove(receiver);

    public void OnBeginDrag(PointerEvent e) => receivers.ForEach(receiver => receiver.OnBeginDrag());

    public void OnDrag(PointerEvent e) => receivers.ForEach(receiver => receiver.OnDrag());

    public void OnEndDrag(PointerEvent e) => receivers.ForEach(receiver => receiver.OnEndDrag());
}

public interface HoverInputReceiver
{
    void OnHoverEnter();

    void OnHoverExit();
}

public sealed class HoverInputHandler : Component, IPointerEnter, IPointerExit
{
    readonly List<HoverInputReceiver> receivers = [];

    public void SubscribeToHoverInput(HoverInputReceiver receiver) => receivers.Add(receiver);

    public void UnsubscribeToHoverInput(HoverInputReceiver receiver) => receivers.Remove(receiver);

    public void OnPointerEnter(PointerEvent e) => receivers.ForEach(receiver => receiver.OnHoverEnter());

    public void OnPointerExit(PointerEvent e) => receivers.ForEach(receiver => receiver.OnHoverExit());
}

/// <summary>Calls back as soon as the mouse button or finger is down.</summary>
public sealed class PointerDownController : Component, IPointerDown
{
    Action? pointerDownCallback;

    /// <summary>
    /// There is room for one callback, so a second call replaces the first. Until one is set,
    /// presses are ignored.
    /// </summary>
    public void Initialize(Action callback) => pointerDownCallback = callback;

    public void OnPointerDown(PointerEvent e)
    {
        if (e.Button == PointerButton.Left)
            pointerDownCallback?.Invoke();
    }
}

/// <summary>Shows one object instead of another while the pointer is over its own object.</summary>
public sealed class HoverEnabler : Component, IPointerEnter, IPointerExit
{
    public required SceneObject ObjectToEnable { get; set; }

    public SceneObject? ObjectToDisable { get; set; }

    public void OnPointerEnter(PointerEvent e) => Show(true);

    public void OnPointerExit(PointerEvent e) => Show(false);

    /// <summary>
    /// If the object is disabled under the pointer, this ends the hover state, so ObjectToEnable
    /// doesn't stay visible.
    /// </summary>
    protected override void OnDisable() => Show(false);

    void Show(bool hovered)
    {
        ObjectToEnable.SetActive(hovered);
        ObjectToDisable.OrNull()?.SetActive(!hovered);
    }
}
