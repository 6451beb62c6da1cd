namespace Pavuro.Foundation;

/// <summary>Takes part in the frame through <see cref="UpdateController"/>; what of it, the interfaces derived from this one say.</summary>
public interface IUpdatecontrollerSubscriberBase;
