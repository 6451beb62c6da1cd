namespace Pavuro.Client.Progression;

/// <summary>How far another player has come in this game. Being built here.</summary>
public sealed class PlayerPlanetDataRemote;
