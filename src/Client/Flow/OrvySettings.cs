namespace Pavuro.Client.Flow;

/// <summary>Invites guests over to the sister site.</summary>
/// <param name="Frequency">In percent.</param>
public sealed record OrvySettings(int Frequency, string Url, bool Redirect);
