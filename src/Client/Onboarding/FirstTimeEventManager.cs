namespace Pavuro.Client.Onboarding;

/// <summary>What the player has done for the first time. Being built here.</summary>
public static class FirstTimeEventManager
{
    public static void Destroy()
    {
    }
}
