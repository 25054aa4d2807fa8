/*
 * Joins two streams into one set of channels: the low numbers go to the tune, the rest, less its
 * channel count, to the guests. Both are asked for the same frame, which keeps them in step.
 */
namespace Kestrum.Platform;

/// <summary>A tune and those who join in, as two more channels.</summary>
sealed class SamplesWithGuests(StreamedSamples own, StreamedSamples guests) : Samples
{
    public override int Channels => own.Channels + guests.Channels;
    public override int Rate => own.Rate;
    public override int Frames => own.Frames;

    public override float At(double place, int channel, bool loops) => channel < own.Channels ? own.At(place, channel, loops) : guests.At(place, channel - own.Channels, loops);
    public override float Exactly(long frame, int channel) => channel < own.Channels ? own.Exactly(frame, channel) : guests.Exactly(frame, channel - own.Channels);

    /// <summary>
    /// Each stream decodes on a thread of its own, so both must be told.
    /// </summary>
    public override void Stop()
    {
        own.Stop();
        guests.Stop();
    }
}
