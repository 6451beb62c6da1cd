namespace Pavuro.Foundation;

public interface IUpdatecontrollerSubscriberFixedUpdate : IUpdatecontrollerSubscriberBase
{
    /// <summary>Once every fixed step.</summary>
    void UpdateControllerFixedUpdate();
}
