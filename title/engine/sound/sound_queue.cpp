/*
 * Turns requests for sounds into playing voices. Post fills a slot of the request table and puts
 * it in line; Service hands those that wait to Begin, which ties each to a voice; UpdateVoices
 * frees the voices whose sound has ended. While a sound plays, its voice points at the request and
 * the request is marked as playing, and the two are only changed together. A slot is free again
 * once it is neither held, pending nor playing.
 */
#include "title/engine/sound/sound_queue.h"

#include <algorithm>
#include <utility>

#include "runtime/app/log.h"
#include "title/engine/files/loaded_file.h"
#include "title/engine/sound/sound_tables.h"

namespace title {
namespace {

constexpr float kRearWeight = 0.5f, kPairWeight = 0.5f;

/// In guest memory, and longer there than the queue: owners can keep theirs beyond its end.
const Static<SndRequest[256]> requests;

/// How loud a sound is from the front, and it comes from nowhere else until its owner gives it a direction.
std::array<float, 4> StartLevels(Sound sound, bool isEven) {
  const auto [front, rear] = isEven ? SoundBalance{1, kPairWeight} : SoundTablesGet().BalanceOf(sound);
  // A balance of 0.25 front and 0.5 rear gives 0.25 + 0.5 * 0.5 = 0.5. An even sound gives 1.25,
  // which is cut to 1.
  const float level = std::clamp(front + rear * kRearWeight, 0.f, 1.f);
  return {level, level, 0, 0};
}

/// Beside the bank, and named after it, but not like it: the title's texts name banks without their ending.
String ArchiveOf(const String& bankFile) {
  const String path = FileResolvePath(bankFile);
  // "sounds/common.bin" becomes "sounds/common-streams.archive". Without a dot, rfind gives npos
  // and the whole name stays.
  return path.substr(0, path.rfind('.')) + "-streams.archive";
}

}  // namespace

SoundQueue::SoundQueue(SoundContext& context) : library_(context) {
  // The table is static and outlives the queue, so marks of an earlier queue would keep slots
  // taken.
  for (SndRequest& request : requests) request = {};
  pending_.reserve(kMostPending);
  for (int32_t i = 0; i < kVoices + kReservedVoices; ++i) voices_.emplace_back(library_);
  for (uint32_t slot = kBanks; slot-- > 0;) LoadBank(slot);
  if (const String& names = SoundTablesGet().soundNamesFile; !names.empty()) names_.Load(names);
}

SoundQueue::~SoundQueue() {
  for (const Bank& bank : banks_) library_.RemoveBank(bank.sounds);  // sounds that fade still read it
  for (SndRequest& request : requests) request = {};
}

void SoundQueue::LoadBank(uint32_t slot) {
  const String& name = SoundTablesGet().bankFiles[slot];
  if (name.empty()) return;
  Bank& bank = banks_[slot];
  bank.sounds.SetArchive(&bank.archive);
  library_.AddBank(bank.sounds);
  bank.file.Load(name, kHeapMain, [&bank, name](LoadedFile& file) {
    // This step runs again for as long as the archive loads. The check keeps the later rounds from
    // loading the bank and opening the archive a second time.
    if (!bank.archive.IsLoading()) {
      if (!bank.sounds.Load(file.Bytes())) rex::Log("sound").warn("{} is no bank of sounds: it is silent", name);
      if (bank.sounds.HasStreamedWaves()) bank.archive.Open(ArchiveOf(name));
    }
    bank.archive.Step();
    if (bank.archive.IsLoading()) return LoadStep::Again;
    // IsLoading looks at this request, so the bank counts as loading until its archive is open
    // too.
    bank.file.Release();  // the bank has a copy
    return LoadStep::Done;
  });
}

bool SoundQueue::IsLoading() const {
  return names_.IsLoading() || std::ranges::any_of(banks_, [](const Bank& bank) { return bank.file.IsBusy(); });
}

Sound SoundQueue::FindByName(const char* name) const {
  const DataBlock* names = names_.GetBlock();
  return names ? Sound{DataBlockFind(names, name)} : kNoSound;
}

SndRequest* SoundQueue::Post(Sound sound, float gain, const Wishes& wishes) {
  if (!wishes.isHeld && !wishes.isKept) {
    // The waiting request that is found may have an owner; then both share it.
    const auto same = std::ranges::find(pending_, sound, &SndRequest::sound);
    if (same != pending_.end()) {
      SndRequest& request = **same;
      request.gain = gain;
      // Held at 1, then asked for at 0.25, 0.5 and 0.25: gain ends at 0.25, the last one, but this
      // keeps 0.5, the loudest. Release goes back to that when the owner leaves before the start.
      request.othersGain = std::max(gain, request.othersGain.value_or(0));
      return &request;
    }
  }
  if (pending_.size() == kMostPending) return nullptr;
  const auto free = std::ranges::find_if(requests, &SndRequest::IsFree);
  // Held requests keep their slot after their sound has ended, so the table can be full while
  // little plays.
  if (free == requests.end()) return nullptr;
  *free = {.sound = sound,
           .gain = gain,
           .levels = StartLevels(sound, wishes.isEven),
           .isHeld = wishes.isHeld,
           .isPending = true,
           .isKept = wishes.isKept};
  pending_.push_back(free);
  return free;
}

void SoundQueue::Release(SndRequest& request) {
  request.isHeld = false;
  if (Voice* voice = FindVoice(request)) {
    Stop(*voice);
  } else if (request.isPending && request.othersGain) {
    // The request stays in line for the others, now without an owner.
    request.gain = *request.othersGain;
  } else if (request.isPending) {
    std::erase(pending_, &request);
    request.isPending = false;
  }
}

void SoundQueue::Service() {
  const auto lock = library_.Lock();
  for (SndRequest* request : pending_) {
    // Cleared before Begin, which may refuse: a refused request isn't tried again, and its slot is
    // free unless somebody holds it.
    request->isPending = false;
    Begin(*request);
  }
  pending_.clear();
}

SoundQueue::Voice* SoundQueue::FindFreeVoice(bool isKept) {
  // Kept sounds search all 66 voices from the front, so they take the two reserved ones only when
  // the 64 others are busy.
  const auto end = isKept ? voices_.end() : voices_.begin() + kVoices;
  const auto free = std::find_if(voices_.begin(), end, [](const Voice& voice) { return !voice.isActive; });
  return free == end ? nullptr : &*free;
}

SoundQueue::Voice* SoundQueue::FindVoice(const SndRequest& request) {
  if (!request.isPlaying) return nullptr;
  // The mark promises that a voice points at this request, so the search has to find one. Begin
  // and Detach keep that promise.
  return &*std::ranges::find(voices_, &request, &Voice::request);
}

void SoundQueue::Begin(SndRequest& request) {
  // The upper half of the number is the bank, the lower half the cue: 0x10099 is cue 0x99 of bank
  // 1, and 0x70001 is refused, as there are two banks.
  const auto bank = static_cast<uint32_t>(request.sound) >> 16;
  if (bank >= kBanks || missing_.contains(request.sound)) return;
  Voice* voice = FindFreeVoice(request.isKept);
  if (!voice) return;
  if (!voice->player.Select(banks_[bank].sounds, request.sound & 0xFFFF)) {
    // A bank that still loads may have the sound later, so it must not be noted as missing.
    if (banks_[bank].file.IsBusy()) return;
    missing_.insert(request.sound);  // the game may ask for it in every frame
    if (!SoundTablesGet().bankFiles[bank].empty())
      rex::Log("sound").warn("Sound {:05X} can't be heard", +request.sound);
    return;
  }

  voice->isActive = true;
  voice->isKept = request.isKept;
  voice->sound = request.sound;
  voice->gain = request.gain;
  voice->request = &request;
  // SetLevels finds the voice through this mark and the pointer above, so both have to be set
  // first. Volume and levels come before Start, so that the sound doesn't begin with those of the
  // voice's last one.
  request.isPlaying = true;
  ApplyVolume(*voice);
  SetLevels(request, request.levels);
  voice->player.Start();
}

void SoundQueue::ApplyVolume(Voice& voice) {
  const bool isHeard = !isMuted_ || voice.isKept;
  // The voice's own gain is left as it was, so setting the volume of all again doesn't add up: 0.5
  // * 0.5 is 0.25 each time.
  voice.player.SetVolume(isHeard ? std::clamp(effectsVolume_ * voice.gain, 0.f, 1.f) : 0);
}

void SoundQueue::UpdateVoices() {
  const auto lock = library_.Lock();
  for (Voice& voice : voices_) {
    if (!voice.isActive) continue;
    voice.player.Update();
    const SoundPlayer::Status status = voice.player.GetStatus();
    if (status == SoundPlayer::Status::Ended || status == SoundPlayer::Status::Failed) Free(voice);
  }
}

/// The owner of the sound keeps his request, which plays nothing any more.
void SoundQueue::Detach(Voice& voice) {
  if (voice.request) voice.request->isPlaying = false;
  voice.request = nullptr;
}

/// Its player still knows the cue, whose groups go on from here when the next sound is the same.
void SoundQueue::Free(Voice& voice) {
  voice.isActive = false;
  Detach(voice);
}

void SoundQueue::Stop(Voice& voice) {
  voice.player.Stop();
  Free(voice);
}

void SoundQueue::Stop(Sound sound) {
  for (Voice& voice : voices_) {
    if (voice.isActive && voice.sound == sound) Stop(voice);
  }
  std::erase_if(pending_, [=](SndRequest* request) {
    if (request->sound != sound) return false;
    // An owner keeps the request, and can still release it safely, as it is no longer in line.
    request->isPending = false;
    return true;
  });
}

void SoundQueue::StopVoices() {
  for (Voice& voice : voices_) {
    if (voice.isActive && voice.isKept) {
      // The sound plays to its end without a request, so a later Release by the former owner
      // doesn't end it.
      Detach(voice);
    } else {
      Stop(voice);
    }
  }
}

void SoundQueue::StopAll() {
  StopVoices();
  for (SndRequest* request : pending_) request->isPending = false;
  pending_.clear();
  // Otherwise a mute would last into whatever plays next.
  SetMuted(false);
}

bool SoundQueue::SetVolume(SndRequest& request, float gain) {
  Voice* voice = FindVoice(request);
  if (!voice) return false;
  voice->gain = gain;
  ApplyVolume(*voice);
  return true;
}

bool SoundQueue::SetControl(SndRequest& request, float value) {
  Voice* voice = FindVoice(request);
  if (voice) voice->player.SetControl(value);
  return voice;
}

bool SoundQueue::SetLevels(SndRequest& request, const std::array<float, 4>& levels) {
  // Stored even when nothing plays yet: Begin applies the levels of a request that waits, though
  // the caller gets false.
  request.levels = levels;
  Voice* voice = FindVoice(request);
  if (!voice) return false;
  std::array<float, kSpeakers> all{};
  std::ranges::copy(levels, all.begin());
  voice->player.SetLevels(all);
  return true;
}

void SoundQueue::SetEffectsVolume(float volume) {
  // Kept in a static, so a volume set before there is a queue holds for the first voices of the
  // next one.
  effectsVolume_ = std::clamp(volume, 0.f, 1.f);
  SoundQueue* const queue = SoundQueueGet();
  if (!queue) return;
  for (Voice& voice : queue->voices_) queue->ApplyVolume(voice);
}

bool SoundQueue::SetMuted(bool isMuted) {
  const bool before = std::exchange(isMuted_, isMuted);
  for (Voice& voice : voices_) ApplyVolume(voice);
  return before;
}

}  // namespace title
