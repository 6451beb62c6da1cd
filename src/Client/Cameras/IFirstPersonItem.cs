namespace Pavuro.Client.Cameras;

/// <summary>What the avatar holds, as far as the camera of its own eyes knows it.</summary>
public interface IFirstPersonItem
{
    Transform Transform { get; }

    /// <summary>Its far end.</summary>
    Transform? MuzzlePoint { get; }

    /// <summary>Where hands hold it: the right one first.</summary>
    Transform[] Grips { get; }

    /// <summary>The pose before the eyes of its owner; none for an item that isn't looked along.</summary>
    Transform? FirstPersonTransform { get; }

    bool FirstPersonCapable { get; }

    /// <summary>It strikes whoever stands before its owner: the view passes his head, or that would hide them.</summary>
    bool IsForNear => false;

    /// <summary>It has such a pose and isn't put away.</summary>
    bool IsInFirstPersonMode { get; }

    /// <summary>Moves it before the eyes.</summary>
    void EnterFirstPersonView(QBCameraBase camera);

    void LeaveFirstPersonView();
}
