namespace Pavuro.Client.Progression;

/// <summary>The badges that stand for levels. Being built here.</summary>
public static class BadgeManager;
