namespace Pavuro.Foundation;

public interface IUpdatecontrollerSubscriberLateUpdate : IUpdatecontrollerSubscriberBase
{
    /// <summary>Once a frame, when everything has moved.</summary>
    void UpdateControllerLateUpdate();
}
